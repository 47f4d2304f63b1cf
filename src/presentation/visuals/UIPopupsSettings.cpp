#include "presentation/visuals/UIPopupsSettings.h"

#include "presentation/assets/AddressableFactory.h"

CONTENT(UIPopupsSettings, SplashScreenSpriteId, BackgroundSpriteId, RewardGradient, TitlePanelBackgroundColor,
        TitlePanelBorderColor, TitlePanelTextMaterial, LoadingBanner_BackgroundColor, LoadingBanner_TextColor,
        ChestTag_BannerBackgroundColor, ChestTag_TextColor, ChestCard_BackgroundSpriteId, OfflineEarnings_CoinsPileId,
        Obstacle_Color, CheckpointObstacle_Color, EndGateObstacle_Color, FactoryObstacle_Color)
CONTENT(UIOfferSettings)

void UIPopupsSettings::PreLoad() {
    for (const std::string& sprite : {OfflineEarnings_CoinsPileId, SplashScreenSpriteId, BackgroundSpriteId})
        AddressableFactory::PreLoadSprite(sprite);
}
