#include "ui/widgets/LockNote.h"

#include <algorithm>

#include "engine/animation/motions.h"
#include "engine/canvas/rectangle.h"
#include "engine/canvas/screen.h"
#include "engine/scene/template.h"
#include "localisation/labels/UILocLabelTextMesh.h"

CONTENT(LockNote, _text)

static constexpr double ShownSeconds = 1.8;
static constexpr float EdgeDistance = 16;  // canvas units

void LockNote::Tell(SceneObject& locked, int unlockLevel) {
    punchRotation(*this, locked, {.by = {0, 0, 9}, .seconds = 0.4, .vibrato = 10});
    if (unlockLevel <= 0) return;
    _text->Set({LocID("Lock_OpensInQuarry"), {std::to_string(unlockLevel)}});
    _showing = ShowForAWhile();
}

Task<> LockNote::ShowForAWhile() {
    object().setActive(true);
    FindRoom();
    punchScale(*this, object());
    co_await seconds(ShownSeconds);
    object().setActive(false);
}

// What is locked often stands at an edge.
void LockNote::FindRoom() {
    Rectangle& own = Rectangle::of(object());
    own.layOut();
    own.setAnchoredPosition({0, own.anchoredPosition().y});
    const Vec2 from = own.toScreen(own.rect().corner(0)), to = own.toScreen(own.rect().corner(2));
    const float pixels = (to.x - from.x) / own.rect().width, distance = EdgeDistance * pixels;
    const Rect screen = Screen::current().area();
    const float push = std::max(screen.x + distance - from.x, 0.f) - std::max(to.x + distance - screen.right(), 0.f);
    own.setAnchoredPosition({push / pixels, own.anchoredPosition().y});
}
