#pragma once
#include "core/config/IDynamicConfig.h"
#include "presentation/visuals/UILooks.h"

// The appearance of a campaign's screens. Fields that end in "Id" or "ID" are sprite addresses.
struct UIScreensSettings : AssetObject, IDynamicConfig {
    // These fields style the screens behind the HUD's tabs, and some popups.
    Color ScreenHeaderBackgroundColor;
    std::string ScreenBackgroundGradientId;
    Color ScreenBackgroundGradientCoverColor, ScreenForgroundGradientColor;
    std::string TitlePanelTextMaterial, SubtitlePanelTextMaterial;

    std::string SplashScreen_GradientColor_Top_SpriteID;
    Color SplashScreen_GradientColor_Top;
    std::string SplashScreen_GradientColor_Mid_SpriteID;
    Color SplashScreen_GradientColor_Mid;
    std::string SplashScreen_GradientColor_Bot_SpriteID;
    Color SplashScreen_GradientColor_Bot;

    std::string LeaderboardFlagRewardTextMaterial;
    Color LeaderboardFlagRewardBannerColor;
    std::string LeaderboardRewardTextMaterial;
    Color LeaderboardRewardBannerColor;

    LocID ShopScreen_Title;
    std::string Shop_SubheadersBackgroundImageId, Xsolla_SubheadersBackgroundImageId, Xsolla_SubtitlePanelTextMaterial;
    std::vector<StoreHeadingSettingsMapping> ShopScreen_SectionHeadings;

    LocID CardsScreen_Title, CardsScreen_Subtitle, MagicWumblesScreen_Title, MagicWumblesScreen_Subtitle,
        WheelScreen_Title;

    // These fields style events.
    std::string previewSpriteId, lteBigRewardSpriteId, inLTE_HUDButtonSpriteId, outLTE_HUDButtonSpriteId,
        LTE_MoreRewardsButtonSpriteId, LTE_MoreRewardsButtonPressedSpriteId;
    Color RewardFlagBackgroundColor;
    std::string LTE_ExclusiveTagSpriteId;
    Color ClaimableRewardFlagBackgroundColor;
    Color LTE_GradientColor_Top, LTE_GradientColor_Mid, LTE_GradientColor_Bot, LTE_GradientColor_Joiner,
        LTE_GradientColor_Sky, LTE_BackgroundColor;
};
