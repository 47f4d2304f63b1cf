#pragma once
#include "presentation/assets/AssetReference.h"

struct PfxDurationMapping {
    AssetReference Key;
    float Duration = 0;  // seconds; 0: as long as its particles say
    FIELDS(Key, Duration)
};

// How long effects play that shall end before their last particle has gone, or later.
struct PfxSettings : AssetObject {
    std::vector<PfxDurationMapping> DurationMapping;

    float GetDuration(const AssetReference& effect) const;  // 0 if none is given
};
