#pragma once
#include "engine/animation/tween.h"
#include "engine/canvas/control.h"
#include "engine/canvas/image.h"
#include "engine/scene/template.h"

// What a button's face shows instead of its usual sprite, which stays where one of these is empty.
struct ButtonSprites {
    std::string highlighted, pressed, selected, disabled;
    FIELDS(highlighted, pressed, selected, disabled)
};

// Calls what its template wired up, and onClick, when it is pressed and released. While pressed, everything in it sinks
// with its face.
class Button : public Control, public Clickable {
public:
    Event<> onClick;
    void click();  // as if it had been pressed; does nothing while it cannot be used

    const ButtonSprites& sprites() const { return _sprites; }
    void setSprites(const ButtonSprites& sprites);
    bool selected() const { return _isSelected; }
    void setSelected(bool selected);
    void setChangesLook(bool changes) { _changesLook = changes; }
    bool looksPressable() const override { return _changesLook; }
    float sunk() const override { return _sunk; }

    void OnPointerClick(const Touch& touch) override;

protected:
    void Awake() override;
    void OnEnable() override;
    void lookChanged() override;

    Action _onClick;
    Ref<Image> _face;  // without one, the image beside it
    ButtonSprites _sprites;
    float _depth = 8;
    Timing _press{0.06}, _release{0.12, Ease::OutBack};
    bool _isSelected = false, _changesLook = true;

private:
    void sinkTo(float depth, const Timing& timing);
    void setSunk(float sunk);
    float _sunk = 0;
    std::vector<Ref<Rectangle>> _parts;  // that sank
    Motion _sinking;
};
