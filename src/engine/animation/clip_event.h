#pragma once
#include <string>

#include "engine/data/fields.h"

class Animator;

// A moment in a clip that matters to others.
struct ClipEvent {
    float at = 0;  // seconds
    std::string name, text;
    FIELDS(at, name, text)
};

// A component that hears the events of an animator on its object, or on one below that has no listener of its own.
class ClipListener {
public:
    // `weight` is the clip's share in a blend.
    virtual void OnClipEvent(Animator& animator, const ClipEvent& event, float weight) = 0;

protected:
    ~ClipListener() = default;
};
