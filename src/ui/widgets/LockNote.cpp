#include "ui/widgets/LockNote.h"

#include <algorithm>

#include "engine/animation/motions.h"
#include "engine/canvas/rectangle.h"
#include "engine/canvas/screen.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/worldui/MakesWay.h"

CONTENT(LockNote, _text)

static constexpr double ShownSeconds = 1.8;
static constexpr float EdgeDistance = 16;  // canvas units
static constexpr float SmallWidth = 200;   // canvas units; a wider element wobbles less

void LockNote::Wobble(Component& owner, SceneObject& blocked) {
    const float width = Rectangle::of(blocked).rect().width;
    const float degrees = 9 * std::min(SmallWidth / std::max(width, 1.f), 1.f);
    punchRotation(owner, blocked, {.by = {0, 0, degrees}, .seconds = 0.4, .vibrato = 10});
}

void LockNote::Tell(SceneObject& blocked, const LocStruct& why) {
    Wobble(*this, blocked);
    _text->Set(why);
    _showing = ShowForAWhile();
}

void LockNote::Tell(SceneObject& locked, int unlockLevel) {
    if (unlockLevel > 0) return Tell(locked, {LocID("Lock_OpensInQuarry"), {std::to_string(unlockLevel)}});
    Wobble(*this, locked);
}

Task<> LockNote::ShowForAWhile() {
    object().setActive(true);
    FindRoom();
    punchScale(*this, object());
    co_await seconds(ShownSeconds);
    object().setActive(false);
}

// Moves the note sideways to where it is fully visible. Locked elements are often near the screen's edge, and in the
// level, the side buttons would cover the note.
void LockNote::FindRoom() {
    Rectangle& own = Rectangle::of(object());
    own.layOut();
    own.setAnchoredPosition({0, own.anchoredPosition().y});
    const Vec2 from = own.toScreen(own.rect().corner(0)), to = own.toScreen(own.rect().corner(2));
    const float pixels = (to.x - from.x) / own.rect().width, distance = EdgeDistance * pixels;
    const Rect room = object().getAbove<CoversLevel>()
                          ? Screen::current().area()
                          : CoversLevel::RoomBetweenColumns({from.x, from.y, to.x - from.x, to.y - from.y});
    const float push = std::max(room.x + distance - from.x, 0.f) - std::max(to.x + distance - room.right(), 0.f);
    own.setAnchoredPosition({push / pixels, own.anchoredPosition().y});
}
