#pragma once
#include "engine/canvas/rectangle.h"

class Painter;

// How an element came into sight. This decides how long the player must have seen it before a press on it counts; see
// canMean in touch.h.
ENUM(Sight, Expected, Unasked, Price, OnTheMove)

// Fades an element with all that is in it, or keeps it from being used.
class CanvasGroup : public Component {
public:
    float alpha() const { return _alpha; }
    void setAlpha(float alpha);
    bool interactable() const { return _use == Use::Now; }
    void setInteractable(bool interactable) { _use = interactable ? Use::Now : Use::Never; }
    // Call these when the group begins to open or to close. They hold until `setInteractable` is called; see Use.
    void setOpening() { _use = Use::Soon; }
    void setLeaving() { _use = Use::NoLonger; }
    // Call this when the element comes into sight, or begins to show something else. If its prefab says Unasked, the
    // group does this itself each time it is switched on.
    void appear(Sight sight);
    Sight sight() const { return _sight; }
    double seenSince() const { return _seenSince; }
    bool blocksTouches() const { return _blocksTouches; }
    void setBlocksTouches(bool blocks) { _blocksTouches = blocks; }

    float shownAlpha() const { return running() ? _alpha : 1; }
    // Returns whether a finger reaches what lies behind the group.
    bool isTransparent() const { return running() && !_blocksTouches; }
    // Whether the groups around an object let it be used. Soon: a group is still opening, and a click on the object
    // takes effect once the group has opened. NoLonger: a group is closing, and a touch can reach what lies behind it
    // once the group has gone.
    enum class Use { NoLonger, Never, Soon, Now };
    static Use useOf(const SceneObject& object);
    static bool allowsUse(const SceneObject& object) { return useOf(object) == Use::Now; }

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override { changed(); }

    float _alpha = 1;
    bool _blocksTouches = true;  // if false, a finger reaches what lies behind the group
    Sight _sight = Sight::Expected;

private:
    void changed();
    Use _use = Use::Now;  // whether the buttons and other controls in the group can be used
    double _seenSince = 0;
};

// Cuts off an element's content at the element's edges or, if a margin is given, at those of a smaller area. With a
// sprite, which fills that area, the content is cut off at the sprite's shape.
class Mask : public Component {
public:
    bool hides(Vec2 screenPoint) const;
    // Sets the distances from the lower and the upper edge within which the content fades.
    void setFading(float low, float high);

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
