#pragma once
#include "core/text/LocID.h"
#include "engine/base/callback.h"
#include "rewards/api/RewardResults.h"

// Presents rewards one after another. They are granted already.
struct UIShowMultiRewardPopupEvent {
    RewardResultsList AllResults;
    bool ShowFlagsCounter = false;
    int FlagCounterStart = 0;
    bool ForceMainGame = false;  // they went to the main campaign
    std::string LTEId;           // whose flags are counted
    LocID SourceName;            // what they were won with, where no counter tells: a pass, a mini-game
    std::string SourceIcon;
    std::string IAPId;  // the purchase that gave them
    Callback<> OnFinished;
    std::string BackgroundSpriteOverride;
    std::optional<Color> GradientOverride;
    bool HasAdOffer = false;     // a video doubles a chest
    bool LaysChestsOut = false;  // none gives its rewards one by one: the player is on the way to something
};
struct OnMultiRewardPopupClosedEvent {};  // also for a request that had nothing to show
struct UIMultiRewardChestFinishedEvent {  // only for a request that had something to show
    UIShowMultiRewardPopupEvent MultiRewardData;
};
