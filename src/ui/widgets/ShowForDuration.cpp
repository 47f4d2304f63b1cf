#include "ui/widgets/ShowForDuration.h"

CONTENT(ShowForDuration, duration, OnStartDuration, OnEndDuration)

void ShowForDuration::Show(float seconds) {
    if (!enabled()) {
        for (const Action& action : OnStartDuration) action();
    }
    setEnabled(true);
    duration = seconds;
}

void ShowForDuration::Update() {
    duration -= float(Game::current().frameTime());
    if (duration > 0) return;
    setEnabled(false);
    for (const Action& action : OnEndDuration) action();
}
