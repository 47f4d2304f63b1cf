#include "ui/settings/UISettings.h"

#include <algorithm>

#include "core/text/ColorString.h"
#include "ui/settings/IconTiers.h"
#include "ui/settings/SpriteAssetTypes.h"

CONTENT(UISettings, LeaderboardAndRewards_PositionColor, LeaderboardAndRewards_Player_PositionColor, NotEnoughColor,
        FlyoutTweenSettings, ChestRenderTextureTemplate, PetWumbleRewardRenderTextureControllerTemplate,
        AllTimeSkipIcons, AllGemIcons, AllLeaderboardIcons, VizeDozidIcon, RewardIcons, AnyRewardIcon,
        MostRewardsOneByOne)

std::string UISettings::GetTimeSkipIcon(int timeSkipped) const {
    return IconOfTier(AllTimeSkipIcons, &TimeSkipUIIcons::TimeSkipped, timeSkipped);
}

std::string UISettings::GetGemIcon(double gemAmount) const {
    return IconOfTier(AllGemIcons, &GemUIIcons::GemAmount, gemAmount);
}

std::string UISettings::GetLeaderboardIcon(int index) const {
    if (AllLeaderboardIcons.empty()) return "";
    return AllLeaderboardIcons[std::clamp(index, 0, int(AllLeaderboardIcons.size()) - 1)].IconAddress;
}

std::string UISettings::CostText(const std::string& iconInText, const std::string& amount, bool isEnough) const {
    return SpriteAssetTypes::GetAtlasSprite(iconInText) + " " +
           ColorString(amount, isEnough ? Color() : NotEnoughColor);
}
