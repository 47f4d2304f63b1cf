#pragma once
#include "core/config/IdentifiedAsset.h"
#include "core/types/CohortTypes.h"

// What is tracked of the player stands on the left, and `Value` on the right.
struct CohortConditionalCheck {
    CohortingTrackedParamaterTypes TrackingParamater{};
    ConditionalTypes ConditionalType{};
    int Value = 0;
    std::string LTEID{};   // the event of flags and places
    bool Enabled = false;  // all that OwnsADFree is compared with
    FIELDS(TrackingParamater, ConditionalType, Value, LTEID, Enabled)
};

struct AllChortingChecks {
    std::vector<CohortConditionalCheck> ConditionsToMeet;
    FIELDS(ConditionsToMeet)
};

// A kind of player, called like its file: one who meets all conditions of one of its groups.
struct CohortProfile : IdentifiedAsset {
    std::vector<AllChortingChecks> ConditionsToMeet;
};

struct CohortSettings : AssetObject {
    bool CorhortingActive = false;
    std::vector<Asset<CohortProfile>> AllCohortProfiles;
};
