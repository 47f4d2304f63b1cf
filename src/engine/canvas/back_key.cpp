#include "engine/canvas/back_key.h"

#include "engine/canvas/canvas.h"
#include "engine/canvas/screen.h"
#include "engine/platform/events.h"

CONTENT(BackKeyCatcher)

void pressBackKey() {
    const auto& canvases = Screen::current().canvases();
    for (size_t i = canvases.size(); i-- > 0;) {
        auto* catcher = canvases[i]->object().get<BackKeyCatcher>();
        if (catcher && catcher->running()) return catcher->onPressed();
    }
    publish(BackKeyPressed());
}
