#pragma once
#include "engine/canvas/rectangle.h"

class Painter;

// Fades an element with all that is in it, or keeps it from being used.
class CanvasGroup : public Component {
public:
    float alpha() const { return _alpha; }
    void setAlpha(float alpha);
    bool interactable() const { return _interactable; }
    void setInteractable(bool interactable) { _interactable = interactable; }
    bool blocksTouches() const { return _blocksTouches; }
    void setBlocksTouches(bool blocks) { _blocksTouches = blocks; }

    float shownAlpha() const { return running() ? _alpha : 1; }
    bool isTransparent() const { return running() && !_blocksTouches; }  // for the finger
    // Whether every group above an object lets it be used.
    static bool allowsUse(const SceneObject& object);

protected:
    void Awake() override;
    void OnEnable() override { changed(); }
    void OnDisable() override { changed(); }

    float _alpha = 1;
    bool _interactable = true;   // buttons and the like in it can be used
    bool _blocksTouches = true;  // else the finger reaches what lies behind

private:
    void changed();
};

// Hides what reaches beyond its element, or beyond the shape of a sprite that fills it.
class Mask : public Component {
public:
    bool hides(Vec2 screenPoint) const;

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void begin(Painter& painter) const;

    std::string _sprite;

private:
    friend class Canvas;
};
