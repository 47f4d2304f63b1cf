#pragma once
#include "core/application/InjectFromLevel.h"
#include "core/types/CurrencyTypes.h"
#include "engine/scene/scene.h"
#include "rewards/api/ChestParameters.h"

class AddressableImage;
class BannerTagUI;
class ChestFactory;
class ConfigService;
class PooledItems;
class UILocLabelTextMesh;
struct ChestRewardPreview;

// An amount in a chest as the player reads it. Trophies come in numbers too large to write out.
std::string ChestAmountText(CurrencyTypes currency, double amount);

// Shows what a closed chest holds: its currencies, how many cards or shards, and how many of the rarer ones at least. A
// button shows the odds (widget rewards/ChestPreview).
class ChestContentsPreviewUI : public Component {
public:
    void ShowChestContentsForCurrentStage(const ChestParameters& chest);
    void ShowProbabilityPopup();

protected:
    Ref<PooledItems> allRewardAmounts, rarityRows;
    Ref<SceneObject> containsAtLeastText;
    // These parts may be missing.
    Ref<UILocLabelTextMesh> chestRarityText;
    Ref<AddressableImage> chestImage;
    Ref<BannerTagUI> bannerTag;

private:
    void SetRewardAmounts(const ChestRewardPreview& preview);
    void SetRarities(const ChestRewardPreview& preview);
    template <class Settings>
    const Settings& Looks();

    Inject<ConfigService> _configService;
    InjectFromLevel<ChestFactory> _chestFactory;
    ChestParameters _chest;
};
