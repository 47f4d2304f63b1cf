#pragma once
#include <string>

#include "engine/data/fields.h"

class Animator;

// A named moment of a clip. ClipListener components are told when the clip reaches it.
struct ClipEvent {
    float at = 0;  // seconds
    std::string name, text;
    FIELDS(at, name, text)
};

// A component that hears the clip events of an animator. The events go to the listeners on the animator's object or, if
// it has none, on the nearest object above that has some.
class ClipListener {
public:
    // `weight` is the clip's share in a blend.
    virtual void OnClipEvent(Animator& animator, const ClipEvent& event, float weight) = 0;

protected:
    ~ClipListener() = default;
};
