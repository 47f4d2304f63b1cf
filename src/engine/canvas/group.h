#pragma once
#include "engine/canvas/rectangle.h"

class Painter;

// How an element appeared. To prevent accidental taps, this determines how long the player must have seen the element
// before a press on it counts; see canMean in touch.h.
ENUM(Sight, Expected, Unasked, Price, OnTheMove)

// Sets the alpha of an element and everything in it, and whether its controls can be used.
class CanvasGroup : public Component {
public:
    float alpha() const { return _alpha; }
    void setAlpha(float alpha);
    bool interactable() const { return _use == Use::Now; }
    void setInteractable(bool interactable) { _use = interactable ? Use::Now : Use::Never; }
    // Call these when the group starts to open or close. They apply until `setInteractable` is called; see Use.
    void setOpening() { _use = Use::Soon; }
    void setLeaving() { _use = Use::NoLonger; }
    // Call this when the element appears, or when its content is replaced. Groups with Sight::Unasked call it
    // themselves whenever they are enabled.
    void appear(Sight sight);
    Sight sight() const { return _sight; }
    double seenSince() const { return _seenSince; }
    bool blocksTouches() const { return _blocksTouches; }
    void setBlocksTouches(bool blocks) { _blocksTouches = blocks; }

    float shownAlpha() const { return running() ? _alpha : 1; }
    // Returns whether touches pass through to what is behind the group.
    bool isTransparent() const { return running() && !_blocksTouches; }
    // Whether the groups around an object allow it to be used. Soon: a group is still opening, and a click on the
    // object takes effect once the group is open. NoLonger: a group is closing, and a touch may reach what is behind it
    // once the group is gone.
    enum class Use { NoLonger, Never, Soon, Now };
    static Use useOf(const SceneObject& object);
    static bool allowsUse(const SceneObject& object) { return useOf(object) == Use::Now; }

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override { changed(); }

    float _alpha = 1;
    bool _blocksTouches = true;  // if false, touches pass through to what is behind the group
    Sight _sight = Sight::Expected;

private:
    void changed();
    Use _use = Use::Now;  // whether the buttons and other controls in the group can be used
    double _seenSince = 0;
};

// Clips an element's content to its rectangle, minus the margin. If there is a sprite, it fills that area, and its
// shape masks the content.
class Mask : public Component {
public:
    bool hides(Vec2 screenPoint) const;
    // Sets the distances over which the content fades out at the lower and the upper edge.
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
