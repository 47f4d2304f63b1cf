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

// UI settings that all campaigns share. Tables are in ascending order.
struct UISettings : AssetObject {
    static inline PerGame<bool> DebugSkipAllRewardSequences = false;  // set by testers

    Color LeaderboardAndRewards_PositionColor, LeaderboardAndRewards_Player_PositionColor;
    Color NotEnoughColor = Color::hex(0xfb6e62);  // the colour of a price that the player cannot afford
    struct FlyoutTweenSettings FlyoutTweenSettings;
    AssetReference ChestRenderTextureTemplate, PetWumbleRewardRenderTextureControllerTemplate;
    std::vector<TimeSkipUIIcons> AllTimeSkipIcons;
    std::vector<GemUIIcons> AllGemIcons;
    std::vector<LeaderboardUIIcons> AllLeaderboardIcons;
    std::string VizeDozidIcon;
    std::map<std::string, std::string> RewardIcons;  // by reward type, for rewards without an icon of their own
    std::string AnyRewardIcon;
    int MostRewardsOneByOne = 10;  // if more rewards than this are claimed at once, they are shown together

    // GetTimeSkipIcon and GetGemIcon return the icon of the first tier that is large enough, or of the last tier if
    // there is none.
    std::string GetTimeSkipIcon(int timeSkipped) const;
    std::string GetGemIcon(double gemAmount) const;
    std::string GetLeaderboardIcon(int index) const;  // ranks beyond the end of the table get its last icon
    // Returns rich text for one part of a cost: an icon, and an amount such as "7/10". The amount is in NotEnoughColor
    // if `isEnough` is false.
    std::string CostText(const std::string& iconInText, const std::string& amount, bool isEnough) const;
};
