#pragma once
#include "presentation/assets/AssetReference.h"

struct PfxDurationMapping {
    AssetReference Key;
    float Duration = 0;  // seconds; 0 means until the last particle is gone
    FIELDS(Key, Duration)
};

// Custom durations, for effects that should not simply end with their last particle.
struct PfxSettings : AssetObject {
    std::vector<PfxDurationMapping> DurationMapping;

    float GetDuration(const AssetReference& effect) const;  // returns 0 if the effect has no custom duration
};
