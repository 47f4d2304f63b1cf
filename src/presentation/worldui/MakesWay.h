#pragma once
#include "engine/canvas/rectangle.h"

// The direction in which a UI element pushes floating views out of its way. Columns at the screen edges push inwards, a
// bar at the top pushes down, a panel at the bottom centre pushes outwards, and a button beside that panel pushes up.
ENUM(WayOfPush, Inwards, Down, Outwards, Up)

// How far one element can push a part down, outwards and up, in canvas units. Beyond that, the element covers the part.
struct Reach {
    float Down = 0, Out = 0, Up = 0;
    FIELDS(Down, Out, Up)
};

// Marks a UI element in front of the level. Parts of floating views that have a MakesWay component move out of its way.
class CoversLevel : public Component {
public:
    static inline PerGame<std::vector<Ref<CoversLevel>>> All;  // all enabled CoversLevel components
    static inline PerGame<Event<>> OnChanged;

    // Returns the offset by which this element pushes `part`, in pixels. `unit` is the size of a canvas unit in pixels.
    Vec2 PushFor(const Rect& part, const Reach& reach, float unit) const;
    static Rect RoomBetweenColumns(const Rect& part);  // returns the screen area between the columns beside `part`

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

    WayOfPush _pushes = WayOfPush::Inwards;
};

// Moves a part of a floating view, such as a building's buttons, out of the way of the UI, so that the player can reach
// it while the level scrolls.
class MakesWay : public Component {
public:
    void Place();  // Call this whenever the view has been placed.

protected:
    void OnEnable() override { Place(); }

    Reach _reach;
    Ref<Rectangle> _neighbour;  // an element beside this part, which moves out of the part's way

private:
    void PushNeighbour(const Rect& part, float unit);

    Vec2 _push;                // current offset of this part, in canvas units
    float _neighbourPush = 0;  // current horizontal offset of the neighbour, in canvas units
};
