#pragma once
#include "engine/canvas/control.h"
#include "engine/canvas/label.h"
#include "engine/scene/template.h"

enum class Key;

// A line of text that the player writes. It hears the keyboard from a touch on it until one beside it, Enter or Escape.
class TextField : public Control, public Draggable {
public:
    const std::string& text() const { return _text; }
    void set(std::string_view text);
    void setSilently(std::string_view text);           // tells nobody
    Event<const std::string&> onChanged, onSubmitted;  // onSubmitted with Enter

    bool hasFocus() const { return _hasFocus; }
    void setFocus(bool hasFocus);

    void OnPointerDown(const Touch& touch) override;
    bool takesDrag(Vec2) const override { return _hasFocus; }
    void OnDragBegin(const Touch&) override {}
    void OnDrag(const Touch& touch) override;  // selects
    void OnDragEnd(const Touch&) override {}

protected:
    void Awake() override;
    void Update() override;
    void OnDisable() override;

    std::string _text;
    int _limit = 0;  // characters; 0: as many as one likes
    Ref<Label> _label;
    Ref<SceneObject> _hint;  // seen while nothing is written
    Action _onChanged, _onSubmitted;

private:
    class Caret;
    int placeAt(Vec2 screenPoint) const;
    void moveTo(int place, bool selects);
    void tellChanged();
    void write(std::string_view text);  // in place of what is selected
    void press(Key key);
    void show();

    float offsetOf(int place) const;

    int _place = 0, _otherEnd = 0;  // characters before the caret; what lies between both is selected
    int _firstShown = 0;
    bool _hasFocus = false;
    Vec3 _rest;  // where the label stands
    Caret* _caret = nullptr;
};
