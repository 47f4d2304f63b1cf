#include "core/application/InjectFromLevel.h"
#include "engine/canvas/image.h"
#include "engine/scene/prefab.h"
#include "events/battlepass/BattlePassService.h"

namespace {
// Shows the season's artwork on a page that explains the battle pass. Each image is optional.
class BattlePassInfoPanel : public Component {
protected:
    void OnEnable() override {
        const BattlePassThemeSettings* theme = _pass ? _pass->FindTheme() : nullptr;
        if (!theme) return;
        if (BreakObstaclesImage) BreakObstaclesImage->setSprite(theme->InfoBreakObstaclesSpriteId);
        if (CollectJubbleImage) CollectJubbleImage->setSprite(theme->InfoCollectJubbleSpriteId);
        if (ClaimRewardsImage) ClaimRewardsImage->setSprite(theme->InfoClaimRewardsSpriteId);
        if (UnlimitedTiersImage) UnlimitedTiersImage->setSprite(theme->UnlimitedTiersPromoImage);
    }

    Ref<Image> BreakObstaclesImage, CollectJubbleImage, ClaimRewardsImage, UnlimitedTiersImage;

private:
    InjectFromLevel<BattlePassService> _pass;
};
}  // namespace

CONTENT(BattlePassInfoPanel, BreakObstaclesImage, CollectJubbleImage, ClaimRewardsImage, UnlimitedTiersImage)
