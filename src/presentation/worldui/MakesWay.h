#pragma once
#include "engine/canvas/rectangle.h"

// The direction in which an element in front of a level pushes parts of the views that float over the level. Columns at
// the screen's edges push inwards, a strip at the top pushes down, a panel in the middle of the bottom pushes outwards,
// and a button beside that panel pushes up.
ENUM(WayOfPush, Inwards, Down, Outwards, Up)

// The most that one element pushes a part down, outwards and up, in canvas units. Where that is not enough, the element
// in front covers the part.
struct Reach {
    float Down = 0, Out = 0, Up = 0;
    FIELDS(Down, Out, Up)
};

// Stands on an element of the interface that lies in front of a level. Parts with MakesWay make way for this element.
class CoversLevel : public Component {
public:
    static inline PerGame<std::vector<Ref<CoversLevel>>> All;  // all CoversLevel components that are switched on
    static inline PerGame<Event<>> OnChanged;

    // Returns how far this element pushes a part. All values but `reach` are in pixels.
    Vec2 PushFor(const Rect& part, const Reach& reach, float unit) const;
    static Rect RoomBetweenColumns(const Rect& part);  // returns the screen without the columns beside `part`

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

    WayOfPush _pushes = WayOfPush::Inwards;
};

// Keeps a part of a floating view in reach while the level scrolls, for example a building's buttons.
class MakesWay : public Component {
public:
    void Place();  // Call this whenever the view has been placed.

protected:
    void OnEnable() override { Place(); }

    Reach _reach;
    Ref<Rectangle> _neighbour;  // an element beside this part, which makes way for the part

private:
    void PushNeighbour(const Rect& part, float unit);

    Vec2 _push;                // how far this part is pushed now, in units
    float _neighbourPush = 0;  // how far the neighbour is pushed now, in units
};
