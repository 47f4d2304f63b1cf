#pragma once
#include "core/text/LocID.h"
#include "engine/base/callback.h"
#include "rewards/api/RewardResults.h"

// Presents rewards one after another. They are granted already.
struct UIShowMultiRewardPopupEvent {
    RewardResultsList AllResults;
    bool ShowFlagsCounter = false;
    int FlagCounterStart = 0;
    bool ForceMainGame = false;  // the rewards went to the main campaign
    std::string LTEId;           // the event whose flags are counted
    LocID SourceName;            // where the rewards come from, such as a mini-game; shown only with `SourceIcon`
    std::string SourceIcon;
    std::string IAPId;  // the purchase that gave the rewards
    Callback<> OnFinished;
    std::string BackgroundSpriteOverride;
    std::optional<Color> GradientOverride;
    bool HasAdOffer = false;     // the player may double a chest by watching a video
    bool LaysChestsOut = false;  // chests show all their rewards at once, as the player wants to go on
};
struct OnMultiRewardPopupClosedEvent {};  // also sent for a request that had nothing to show
struct UIMultiRewardChestFinishedEvent {  // sent for a request that had something to show
    UIShowMultiRewardPopupEvent MultiRewardData;
};
