#pragma once
#include "core/config/IdentifiedAsset.h"
#include "core/types/CohortTypes.h"

// Compares a value that is tracked of the player with `Value`. For LessThan, the player's value must be the lower one.
struct CohortConditionalCheck {
    CohortingTrackedParamaterTypes TrackingParamater{};
    ConditionalTypes ConditionalType{};
    int Value = 0;
    std::string LTEID{};   // the event whose flags or place are compared
    bool Enabled = false;  // OwnsADFree is compared with this, and not with Value
    FIELDS(TrackingParamater, ConditionalType, Value, LTEID, Enabled)
};

struct AllChortingChecks {
    std::vector<CohortConditionalCheck> ConditionsToMeet;
    FIELDS(ConditionsToMeet)
};

// A kind of player, named like its file. Players belong to it when they meet all conditions of one of its groups.
struct CohortProfile : IdentifiedAsset {
    std::vector<AllChortingChecks> ConditionsToMeet;
};

struct CohortSettings : AssetObject {
    bool CorhortingActive = false;
    std::vector<Asset<CohortProfile>> AllCohortProfiles;
};
