#include "ui/widgets/buttons/PaidButton.h"

#include "engine/canvas/button.h"
#include "engine/canvas/group.h"
#include "engine/canvas/rectangle.h"
#include "engine/canvas/screen.h"
#include "engine/data/content.h"
#include "engine/input/pointer.h"
#include "ui/widgets/buttons/ButtonTile.h"

CONTENT(PaidButton)

static constexpr double restSeconds = 0.5;
static constexpr double samePlaceSeconds = 1;  // where it has just tapped
static constexpr double habitSeconds = 3;      // and where it taps on and on, as through a chest, card after card
static constexpr int habit = 4;                // taps in a row
static constexpr float restingAlpha = 0.5f;    // once a finger could expect an answer

static Seconds samePlaceRest() {
    return realSeconds(Pointer::current().pressesInPlace() < habit ? samePlaceSeconds : habitSeconds);
}

void PaidButton::On(Button& button) {
    if (!button.object().get<PaidButton>()) button.object().add<PaidButton>();
}

void PaidButton::Awake() {
    _group = object().get<CanvasGroup>() ? object().get<CanvasGroup>() : &object().add<CanvasGroup>();
    on(Screen::current().onUncovered, &PaidButton::LetRest);
}

void PaidButton::LetRest() {
    if (running()) _rest = Rest();
}

// Whoever taps through what was there before does not stop when the price appears, least of all under the finger.
Task<> PaidButton::Rest() {
    _group->setInteractable(false);
    const auto* tile = object().getAbove<ButtonTile>();
    const Rectangle& place = *(tile ? tile->object() : object()).rectangle();
    Vec2 touched = Pointer::current().position();
    Seconds rest = realSeconds(restSeconds), pause = rest, samePlace = samePlaceRest();
    co_await until([&] {
        const Pointer& finger = Pointer::current();
        if (finger.pressed() || finger.held()) {
            touched = finger.position();
            pause = realSeconds(Pointer::pause);
            samePlace = samePlaceRest();
        }
        if (!rest.over()) return false;
        const bool isOver = (place.contains(touched) ? samePlace : pause).over();
        _group->setAlpha(isOver ? 1 : restingAlpha);
        return isOver;
    });
    _group->setInteractable(true);
}
