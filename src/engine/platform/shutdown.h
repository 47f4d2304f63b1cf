#pragma once
#include "engine/base/message.h"
#include "engine/platform/events.h"

// Announces the shutdown, then runs frames until no listener needs another one, but at most 300. Each `frame` should
// take about 10 ms, which allows three seconds for pending network requests, for example.
template <class Frame>
void shutDown(Frame frame) {
    constexpr int mostFrames = 300;
    publish(ProgramEnding());
    bool isTooEarly = true;
    for (int i = 0; i < mostFrames && isTooEarly; ++i) {
        frame();
        isTooEarly = false;
        publish(ProgramEndQuery{isTooEarly});
    }
}
