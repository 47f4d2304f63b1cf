#pragma once
#include <map>

#include "engine/base/game.h"
#include "engine/data/content.h"
#include "engine/math/math.h"
#include "presentation/assets/AssetReference.h"
#include "ui/settings/FlyoutTweenSettings.h"

struct TimeSkipUIIcons {
    int TimeSkipped = 0;  // minutes
    std::string IconAddress;
    FIELDS(TimeSkipped, IconAddress)
};
struct GemUIIcons {
    int GemAmount = 0;
    std::string IconAddress;
    FIELDS(GemAmount, IconAddress)
};
struct LeaderboardUIIcons {
    std::string IconAddress;
    FIELDS(IconAddress)
};

// Holds the looks of the interface that all campaigns share. Tables are in ascending order.
struct UISettings : AssetObject {
    static inline PerGame<bool> DebugSkipAllRewardSequences = false;  // set by testers

    Color LeaderboardAndRewards_PositionColor, LeaderboardAndRewards_Player_PositionColor;
    Color NotEnoughColor = Color::hex(0xfb6e62);  // the colour of a price that the player cannot pay
    struct FlyoutTweenSettings FlyoutTweenSettings;
    AssetReference ChestRenderTextureTemplate, PetWumbleRewardRenderTextureControllerTemplate;
    std::vector<TimeSkipUIIcons> AllTimeSkipIcons;
    std::vector<GemUIIcons> AllGemIcons;
    std::vector<LeaderboardUIIcons> AllLeaderboardIcons;
    std::string VizeDozidIcon;
    std::map<std::string, std::string> RewardIcons;  // by kind of reward; only kinds that always look the same
    std::string AnyRewardIcon;
    int MostRewardsOneByOne = 10;  // if more rewards than this are claimed at once, they share a board

    // GetTimeSkipIcon and GetGemIcon return the icon of the first tier that is large enough, or else that of the last
    // tier.
    std::string GetTimeSkipIcon(int timeSkipped) const;
    std::string GetGemIcon(double gemAmount) const;
    std::string GetLeaderboardIcon(int index) const;  // places beyond the table have the last icon of the table
    // Returns one part of a cost for use in a text: an icon and an amount such as "7/10", in NotEnoughColor if that is
    // not enough.
    std::string CostText(const std::string& iconInText, const std::string& amount, bool isEnough) const;
};
