#pragma once
#include "engine/canvas/rectangle.h"

class Painter;

// How something came into sight, which decides how long a finger must have seen it to mean it; see canMean in touch.h.
ENUM(Sight, Expected, Unasked, Price, OnTheMove)

// Fades an element with all that is in it, or keeps it from being used.
class CanvasGroup : public Component {
public:
    float alpha() const { return _alpha; }
    void setAlpha(float alpha);
    bool interactable() const { return _use == Use::Now; }
    void setInteractable(bool interactable) { _use = interactable ? Use::Now : Use::Never; }
    // Both last until `setInteractable`; see Use.
    void setOpening() { _use = Use::Soon; }
    void setLeaving() { _use = Use::NoLonger; }
    // It comes into sight now, or shows something else from now on. What is Unasked by its template does so by itself
    // each time it is switched on.
    void appear(Sight sight);
    Sight sight() const { return _sight; }
    double seenSince() const { return _seenSince; }
    bool blocksTouches() const { return _blocksTouches; }
    void setBlocksTouches(bool blocks) { _blocksTouches = blocks; }

    float shownAlpha() const { return running() ? _alpha : 1; }
    bool isTransparent() const { return running() && !_blocksTouches; }  // for the finger
    // Whether all groups around an object let it be used. Soon: its group opens, and a click on it counts as soon as
    // the group stands. NoLonger: its group leaves, and a finger on it means what lies behind, which hears of that
    // once the group has gone.
    enum class Use { NoLonger, Never, Soon, Now };
    static Use useOf(const SceneObject& object);
    static bool allowsUse(const SceneObject& object) { return useOf(object) == Use::Now; }

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override { changed(); }

    float _alpha = 1;
    bool _blocksTouches = true;  // else the finger reaches what lies behind
    Sight _sight = Sight::Expected;

private:
    void changed();
    Use _use = Use::Now;  // of buttons and the like in it
    double _seenSince = 0;
};

// Hides what reaches beyond its element, less a margin, or beyond the shape of a sprite that fills it.
class Mask : public Component {
public:
    bool hides(Vec2 screenPoint) const;
    void setFading(float low, float high);  // over such a length towards its lower and its upper edge

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void begin(Painter& painter) const;

    std::string _sprite;
    Margins _margin;

private:
    friend class Canvas;
    Rect area() const;
    float _fadingLow = 0, _fadingHigh = 0;
};
