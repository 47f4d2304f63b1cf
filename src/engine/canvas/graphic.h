#pragma once
#include "engine/canvas/rectangle.h"

class Painter;

// Draws an interface element, for example as an image or a text. If an element has several graphics, they are drawn in
// component order.
class Graphic : public Component {
public:
    const Color& color() const { return _color; }
    void setColor(const Color& color);
    void setAlpha(float alpha) { setColor(_color.withAlpha(alpha)); }

    bool takesPresses() const { return _takesPresses; }
    void setTakesPresses(bool takes) { _takesPresses = takes; }

    Rectangle& rectangle() const { return *object().rectangle(); }
    void changed() const;  // makes the canvas lay out and redraw the element

protected:
    void Awake() override;
    void OnEnable() override { changed(); }
    void OnDisable() override { changed(); }
    // Paints in the element's local space. The painter already applies the colour's alpha.
    virtual void paint(Painter& painter) = 0;
    // How far a graphic may paint beyond its element: not at all, by up to the element's own size, or anywhere. A
    // graphic is culled while everything that it may paint is outside the window.
    enum class Reach { Within, Near, Anywhere };
    virtual Reach reach() const { return Reach::Near; }
    virtual bool isPlain() const { return false; }  // whether it fills its element with one colour
    // Returns the size that the content needs at this width, or {} if any size will do.
    virtual Vec2 wantedSize(float /*width*/) { return {}; }

    Color _color;
    bool _takesPresses = true;  // whether it takes touches, so that they do not reach what is behind it

private:
    friend class Canvas;
    friend class Rectangle;
};
