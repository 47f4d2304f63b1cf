#include "ui/widgets/buttons/PaidButton.h"

#include "engine/canvas/button.h"
#include "engine/canvas/group.h"
#include "engine/canvas/screen.h"
#include "engine/data/content.h"
#include "engine/input/pointer.h"

CONTENT(PaidButton)

void PaidButton::On(Button& button) {
    if (!button.object().get<PaidButton>()) button.object().add<PaidButton>();
}

void PaidButton::Awake() {
    _group = object().get<CanvasGroup>() ? object().get<CanvasGroup>() : &object().add<CanvasGroup>();
    on(Screen::current().onUncovered, &PaidButton::LetRest);
}

void PaidButton::LetRest() {
    _rest = {};
    _group->setAlpha(1);
    _group->appear(Sight::Price);
}

Task<> PaidButton::Rest() {
    static constexpr float restingAlpha = 0.5f;
    _group->setAlpha(restingAlpha);
    co_await until([] { return !Pointer::current().held(); });  // the delay starts when the finger is lifted
    co_await realSeconds(Pointer::current().pauseHere());
    _group->setAlpha(1);
}
