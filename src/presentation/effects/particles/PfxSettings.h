#pragma once
#include "presentation/assets/AssetReference.h"

struct PfxDurationMapping {
    AssetReference Key;
    float Duration = 0;  // seconds; 0: until the last particle has gone
    FIELDS(Key, Duration)
};

// The playing times of effects that do not end exactly with their last particle.
struct PfxSettings : AssetObject {
    std::vector<PfxDurationMapping> DurationMapping;

    float GetDuration(const AssetReference& effect) const;  // 0 if none is given
};
