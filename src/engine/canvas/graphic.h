#pragma once
#include "engine/canvas/rectangle.h"

class Painter;

// What is seen of an interface element: an image, a text. An element may have several, drawn in their order.
class Graphic : public Component {
public:
    const Color& color() const { return _color; }
    void setColor(const Color& color);
    void setAlpha(float alpha) { setColor(_color.withAlpha(alpha)); }

    bool takesPresses() const { return _takesPresses; }
    void setTakesPresses(bool takes) { _takesPresses = takes; }

    Rectangle& rectangle() const { return *object().rectangle(); }
    void changed() const;  // it will be drawn anew

protected:
    void Awake() override;
    void OnEnable() override { changed(); }
    void OnDisable() override { changed(); }
    // In the element's own space. The opacity of its colour is taken care of.
    virtual void paint(Painter& painter) = 0;
    // How far from its element it may be seen. Where none of that lies in the window, it is not painted.
    enum class Reach { Within, Near, Anywhere };
    virtual Reach reach() const { return Reach::Near; }
    virtual bool isPlain() const { return false; }           // it fills its element with one colour
    virtual Vec2 wantedSize(float /*width*/) { return {}; }  // in a room of this width; {}: it takes what it gets

    Color _color;
    bool _takesPresses = true;  // it covers what lies behind it, also for the finger

private:
    friend class Canvas;
    friend class Rectangle;
};
