#include "engine/canvas/back_key.h"

#include "engine/base/game.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/screen.h"
#include "engine/input/pointer.h"
#include "engine/platform/events.h"

CONTENT(BackKeyCatcher)

static PerGame<int> runningCatchers;

bool BackKeyCatcher::anyRuns() { return *runningCatchers > 0; }
void BackKeyCatcher::OnEnable() { ++*runningCatchers; }
void BackKeyCatcher::OnDisable() { --*runningCatchers; }

void pressBackKey() {
    const auto acting = Pointer::current().act();
    const auto& canvases = Screen::current().canvases();
    for (size_t i = canvases.size(); i-- > 0;) {
        auto* catcher = canvases[i]->object().get<BackKeyCatcher>();
        if (catcher && catcher->running()) return catcher->onPressed();
    }
    publish(BackKeyPressed());
}
