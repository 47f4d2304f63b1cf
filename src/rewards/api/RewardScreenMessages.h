#pragma once
#include "core/text/LocID.h"
#include "engine/base/callback.h"
#include "rewards/api/RewardResults.h"

// Shows rewards on the reward screen, one after another. They must already have been granted.
struct UIShowMultiRewardPopupEvent {
    RewardResultsList AllResults;
    bool ShowFlagsCounter = false;
    int FlagCounterStart = 0;
    bool ForceMainGame = false;  // the rewards were granted in the main campaign
    std::string LTEId;           // the event whose flags the counter shows
    LocID SourceName;            // where the rewards come from, such as a mini-game; only shown if `SourceIcon` is set
    std::string SourceIcon;
    std::string IAPId;  // the purchased product that contained the rewards
    Callback<> OnFinished;
    std::string BackgroundSpriteOverride;
    std::optional<Color> GradientOverride;
    bool HasAdOffer = false;     // the player can double a chest by watching an ad
    bool LaysChestsOut = false;  // chests show all their rewards at once instead of one by one
};
struct OnMultiRewardPopupClosedEvent {};  // also sent if a request had nothing to show
struct UIMultiRewardChestFinishedEvent {  // sent when a non-empty UIShowMultiRewardPopupEvent has finished
    UIShowMultiRewardPopupEvent MultiRewardData;
};
