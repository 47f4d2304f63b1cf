#pragma once
#include "core/config/IdentifiedAsset.h"
#include "core/types/CohortTypes.h"

// Compares a tracked value of the player with `Value`. LessThan is met if the player's value is lower.
struct CohortConditionalCheck {
    CohortingTrackedParamaterTypes TrackingParamater{};
    ConditionalTypes ConditionalType{};
    int Value = 0;
    std::string LTEID{};   // the event whose flags or leaderboard position are compared
    bool Enabled = false;  // used instead of Value for OwnsADFree
    FIELDS(TrackingParamater, ConditionalType, Value, LTEID, Enabled)
};

struct AllChortingChecks {
    std::vector<CohortConditionalCheck> ConditionsToMeet;
    FIELDS(ConditionsToMeet)
};

// A player cohort, named after its file. A player belongs to it if they meet all conditions of at least one group.
struct CohortProfile : IdentifiedAsset {
    std::vector<AllChortingChecks> ConditionsToMeet;
};

struct CohortSettings : AssetObject {
    bool CorhortingActive = false;
    std::vector<Asset<CohortProfile>> AllCohortProfiles;
};
