#pragma once
#include "engine/animation/tween.h"
#include "engine/canvas/control.h"
#include "engine/canvas/image.h"
#include "engine/scene/prefab.h"

// The sprites of a button's face in each state. If a name is empty, the face keeps its normal sprite.
struct ButtonSprites {
    std::string highlighted, pressed, selected, disabled;
    FIELDS(highlighted, pressed, selected, disabled)
};

// A button. A click calls the action set in its prefab, then `onClick`. While the button is pressed, its children move
// down.
class Button : public Control, public Clickable {
public:
    Event<> onClick;
    void click();  // simulates a click; does nothing while the button is not usable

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
    Ref<Image> _face;  // the image that shows the sprites; defaults to the Image on this object
    ButtonSprites _sprites;
    float _depth = 8;
    Timing _press{0.06}, _release{0.12, Ease::OutBack};
    bool _isSelected = false, _changesLook = true;

private:
    void sinkTo(float depth, const Timing& timing);
    void setSunk(float sunk);
    float _sunk = 0;
    std::vector<Ref<Rectangle>> _parts;  // the children, which move down while the button is pressed
    Motion _sinking;
};
