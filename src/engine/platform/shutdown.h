#pragma once
#include "engine/base/message.h"
#include "engine/platform/events.h"

// Tells everybody that the program ends, and runs frames until all have finished, but at most 300. If somebody waits
// for the network, for example, each `frame` should take 1/100 s, so that there are three seconds for it.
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
