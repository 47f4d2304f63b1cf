#include "ui/widgets/buttons/PaidButton.h"

#include "core/time/GameStateMessages.h"
#include "engine/canvas/button.h"
#include "engine/canvas/group.h"
#include "engine/input/pointer.h"

static constexpr double restSeconds = 0.5;

void PaidButton::On(Button& button) {
    if (!button.object().get<PaidButton>()) button.object().add<PaidButton>();
}

void PaidButton::Awake() {
    _group = object().get<CanvasGroup>() ? object().get<CanvasGroup>() : &object().add<CanvasGroup>();
    on([this](const GameStateUpdatedEvent&) {
        if (running()) _rest = Rest();
    });
}

void PaidButton::OnEnable() { _rest = Rest(); }

// A finger that came down too early does not count when it leaves.
Task<> PaidButton::Rest() {
    _group->setInteractable(false);
    co_await realSeconds(restSeconds);
    co_await until([] { return !Pointer::current().held(); });
    _group->setInteractable(true);
}
