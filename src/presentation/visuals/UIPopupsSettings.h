#pragma once
#include "core/config/IDynamicConfig.h"
#include "engine/data/content.h"
#include "engine/math/math.h"

// The appearance of a campaign's popups and other UI, such as chest cards and obstacle views. IDs are sprite addresses.
struct UIPopupsSettings : AssetObject, IDynamicConfig {
    std::string SplashScreenSpriteId, BackgroundSpriteId;
    Color RewardGradient{0, 0, 0, 0};
    Color TitlePanelBackgroundColor, TitlePanelBorderColor;
    std::string TitlePanelTextMaterial;
    Color LoadingBanner_BackgroundColor, LoadingBanner_TextColor;
    Color ChestTag_BannerBackgroundColor, ChestTag_TextColor;
    std::string ChestCard_BackgroundSpriteId, OfflineEarnings_CoinsPileId;
    Color Obstacle_Color, CheckpointObstacle_Color, EndGateObstacle_Color, FactoryObstacle_Color;

    void PreLoad() override;
};

struct UIOfferSettings : AssetObject, IDynamicConfig {};
