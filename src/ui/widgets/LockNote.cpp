#include "ui/widgets/LockNote.h"

#include <algorithm>

#include "engine/animation/motions.h"
#include "engine/canvas/rectangle.h"
#include "engine/canvas/screen.h"
#include "engine/scene/template.h"
#include "localisation/labels/UILocLabelTextMesh.h"

CONTENT(LockNote, _text)

static constexpr double ShownSeconds = 1.8;

void LockNote::Tell(SceneObject& locked, int unlockLevel) {
    punchRotation(*this, locked, {.by = {0, 0, 9}, .seconds = 0.4, .vibrato = 10});
    if (unlockLevel <= 0) return;
    _text->Set({LocID("Lock_OpensInQuarry"), {std::to_string(unlockLevel)}});
    object().setActive(true);
    StayOnScreen();
    punchScale(*this, object());
    _showing.stop();
    _showing = tween(*this, {ShownSeconds}, 0.f, 1.f, [](float) {});
    _showing.then([this] { object().setActive(false); });
}

// What is locked often stands at an edge.
void LockNote::StayOnScreen() {
    Rectangle& own = Rectangle::of(object());
    own.setAnchoredPosition({0, own.anchoredPosition().y});
    const Rect screen = Screen::current().area();
    const float left = own.toScreen(own.rect().corner(0)).x, right = own.toScreen(own.rect().corner(2)).x;
    const float push = std::max(screen.x - left, 0.f) - std::max(right - screen.right(), 0.f);
    own.setAnchoredPosition({push * own.rect().width / (right - left), own.anchoredPosition().y});
}
