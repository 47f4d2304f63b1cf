#pragma once
#include <string>

#include "engine/data/fields.h"

class Animator;

// An animation event: a named moment in a clip. ClipListener components are notified when playback reaches it.
struct ClipEvent {
    float at = 0;  // seconds
    std::string name, text;
    FIELDS(at, name, text)
};

// Receives an animator's clip events. Events go to the listeners on the animator's object or, if it has none, to those
// on the nearest ancestor that has any.
class ClipListener {
public:
    // `weight` is the clip's blend weight, from 0 to 1.
    virtual void OnClipEvent(Animator& animator, const ClipEvent& event, float weight) = 0;

protected:
    ~ClipListener() = default;
};
