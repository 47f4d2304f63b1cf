#pragma once
#include "engine/canvas/rectangle.h"

// Where an element in front of a level pushes what floats over the level: a column at the screen's edge pushes inwards,
// a strip at its top down, a panel in the middle of its foot to the side, and a button beside that panel up.
ENUM(WayOfPush, Inwards, Down, Outwards, Up)

// How far a part is pushed at most, in units. Where that is not enough, it goes below what lies in front.
struct Reach {
    float Down = 0, Out = 0, Up = 0;
    FIELDS(Down, Out, Up)
};

// On an element of the interface that lies in front of a level. What floats over the level makes way for it.
class CoversLevel : public Component {
public:
    static inline PerGame<std::vector<Ref<CoversLevel>>> All;  // that are seen
    static inline PerGame<Event<>> OnChanged;

    Vec2 PushFor(const Rect& part, const Reach& reach, float unit) const;  // all in pixels but `reach`
    static Rect RoomBetweenColumns(const Rect& part);  // the screen, without the columns beside this part of it

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

    WayOfPush _pushes = WayOfPush::Inwards;
};

// On a part of a view that floats over a level, such as a building's buttons: it stays in reach while the level
// scrolls.
class MakesWay : public Component {
public:
    void Place();  // whenever its view has been placed

protected:
    void OnEnable() override { Place(); }

    Reach _reach;
    Ref<Rectangle> _neighbour;  // makes way in turn, or it would be covered

private:
    void PushNeighbour(const Rect& part, float unit);

    Vec2 _push;                // that it has followed, in units
    float _neighbourPush = 0;  // that it has passed on
};
