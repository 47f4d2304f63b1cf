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

// Returns a chest's currency amount as display text. Trophies are abbreviated, because their numbers are large.
std::string ChestAmountText(CurrencyTypes currency, double amount);

// Previews the contents of a closed chest: its currencies, the number of cards or Wumble shards, and how many rare ones
// are guaranteed. A button opens the odds (widget rewards/ChestPreview).
class ChestContentsPreviewUI : public Component {
public:
    void ShowChestContentsForCurrentStage(const ChestParameters& chest);
    void ShowProbabilityPopup();

protected:
    Ref<PooledItems> allRewardAmounts, rarityRows;
    Ref<SceneObject> containsAtLeastText;
    // These elements are optional.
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
