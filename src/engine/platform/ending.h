#pragma once
#include "engine/base/message.h"
#include "engine/platform/events.h"

// Tells everybody that the program ends, and runs frames until they have finished. `frame` should take a hundredth of
// a second if anything real is waited for: then the limit is three seconds.
template <class Frame>
void endInOrder(Frame frame) {
    constexpr int mostFrames = 300;
    publish(ProgramEnding());
    bool isTooEarly = true;
    for (int i = 0; i < mostFrames && isTooEarly; ++i) {
        frame();
        isTooEarly = false;
        publish(ProgramAboutToEnd{isTooEarly});
    }
}
