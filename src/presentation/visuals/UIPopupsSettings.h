#pragma once
#include "core/config/IDynamicConfig.h"
#include "engine/data/content.h"
#include "engine/math/math.h"

// Says how the popups of a campaign look. Ids are addresses of sprites.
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
