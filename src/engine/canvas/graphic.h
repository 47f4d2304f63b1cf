#pragma once
#include "engine/canvas/rectangle.h"

class Painter;

// Draws an interface element, for example as an image or a text. An element may have several graphics, which are drawn
// in their order.
class Graphic : public Component {
public:
    const Color& color() const { return _color; }
    void setColor(const Color& color);
    void setAlpha(float alpha) { setColor(_color.withAlpha(alpha)); }

    bool takesPresses() const { return _takesPresses; }
    void setTakesPresses(bool takes) { _takesPresses = takes; }

    Rectangle& rectangle() const { return *object().rectangle(); }
    void changed() const;  // makes the canvas draw the element anew

protected:
    void Awake() override;
    void OnEnable() override { changed(); }
    void OnDisable() override { changed(); }
    // Paints in the element's own space. The painter already applies the opacity of the colour.
    virtual void paint(Painter& painter) = 0;
    // How far a graphic may paint beyond its element: not at all, by up to the element's own size, or anywhere. A
    // graphic is skipped while all that it may paint lies outside the window.
    enum class Reach { Within, Near, Anywhere };
    virtual Reach reach() const { return Reach::Near; }
    virtual bool isPlain() const { return false; }  // whether it fills its element with one colour
    // Returns the size that the content needs at this width, or {} if any size will do.
    virtual Vec2 wantedSize(float /*width*/) { return {}; }

    Color _color;
    bool _takesPresses = true;  // whether it keeps a finger from what lies behind it

private:
    friend class Canvas;
    friend class Rectangle;
};
