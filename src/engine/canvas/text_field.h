#pragma once
#include "engine/canvas/control.h"
#include "engine/canvas/label.h"
#include "engine/scene/prefab.h"

enum class Key;

// A single-line text field. A touch gives it the keyboard focus until the player touches something else or presses
// Enter or Escape.
class TextField : public Control, public Draggable {
public:
    const std::string& text() const { return _text; }
    void set(std::string_view text);
    void setSilently(std::string_view text);           // does not call `onChanged`
    Event<const std::string&> onChanged, onSubmitted;  // `onSubmitted` is called when the player presses Enter

    bool hasFocus() const { return _hasFocus; }
    void setFocus(bool hasFocus);

    void OnPointerDown(const Touch& touch) override;
    bool takesDrag(Vec2) const override { return _hasFocus; }
    void OnDragBegin(const Touch&) override {}
    void OnDrag(const Touch& touch) override;  // selects the text up to the finger
    void OnDragEnd(const Touch&) override {}

protected:
    void Awake() override;
    void Update() override;
    void OnDisable() override;

    std::string _text;
    int _limit = 0;  // the maximum number of characters; 0: no limit
    Ref<Label> _label;
    Ref<SceneObject> _hint;  // shown while the field is empty and has no focus
    Action _onChanged, _onSubmitted;

private:
    class Caret;
    int placeAt(Vec2 screenPoint) const;
    void moveTo(int place, bool selects);
    void tellChanged();
    void write(std::string_view text);  // replaces the selection, or inserts the text at the caret
    void press(Key key);
    void show();

    float offsetOf(int place) const;

    int _place = 0, _otherEnd = 0;  // the caret and the other end of the selection, in characters from the start
    int _firstShown = 0;
    bool _hasFocus = false;
    bool _wasJustPressed = false;  // whether it was pressed in this frame, even if the finger has already been lifted
    Vec3 _rest;                    // the label's position while the text fits
    Caret* _caret = nullptr;
};
