#include "rewards/ui/chests/ChestContentsPreviewUI.h"

#include <map>

#include "core/config/ConfigService.h"
#include "core/text/NumberText.h"
#include "core/text/TypeLocIds.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/ChestPopupMessages.h"
#include "rewards/chests/ChestFactory.h"
#include "ui/lists/PooledItems.h"
#include "ui/settings/SpriteAssetTypes.h"
#include "ui/settings/UICardsSettings.h"
#include "ui/settings/UICurrencySettings.h"
#include "ui/settings/UIMetaWumbleSettings.h"
#include "ui/widgets/AddressableImage.h"
#include "ui/widgets/ThemedHeadings.h"

CONTENT(ChestContentsPreviewUI, allRewardAmounts, rarityRows, containsAtLeastText, chestRarityText, chestImage,
        bannerTag, ACTION(ShowProbabilityPopup))

std::string ChestAmountText(CurrencyTypes currency, double amount) {
    return currency == CurrencyTypes::Trophy ? ToAbbreviatedString(amount) : ToNormalSeparatorString(amount);
}

template <class Settings>
const Settings& ChestContentsPreviewUI::Looks() {
    return _configService->NeedDynamicConfig<Settings>(_chest.ConfigID());
}

void ChestContentsPreviewUI::ShowChestContentsForCurrentStage(const ChestParameters& chest) {
    _chest = chest;
    if (!_chestFactory) return;
    const ChestSettings& settings = _chestFactory->GetChestSettings(chest.ChestType, chest.ConfigID());
    if (chestRarityText) chestRarityText->Set(settings.GetLocID());
    if (chestImage) chestImage->SetSprite(settings.GetChestIconAddress());
    if (bannerTag) bannerTag->Refresh();
    const ChestRewardPreview preview = _chestFactory->GetChestRewardPreview(_chest);
    SetRewardAmounts(preview);
    SetRarities(preview);
}

void ChestContentsPreviewUI::SetRewardAmounts(const ChestRewardPreview& preview) {
    allRewardAmounts->Clear();
    const auto add = [this](const std::string& icon, const std::string& amount) {
        allRewardAmounts->Add<UILocLabelTextMesh>().SetTextDirectly(SpriteAssetTypes::GetAtlasSprite(icon) + " " +
                                                                    amount);
    };
    for (const auto& [currency, amount] : preview.CurrencyRewardsRanges) {
        if (amount != 0)
            add(Looks<UICurrencySettings>().GetCurrency(currency).CurrencyTextAtlasName,
                ChestAmountText(currency, amount));
    }
    if (preview.TotalMetaWumbleRewards() > 0)
        add(Looks<UIMetaWumbleSettings>().GenericShardAtlasID, ToAbbreviatedString(preview.TotalMetaWumbleRewards()));
    else if (preview.TotalCardRewards() > 0)
        add(Looks<UICardsSettings>().GenericCardAtlasID, ToAbbreviatedString(preview.TotalCardRewards()));
}

void ChestContentsPreviewUI::SetRarities(const ChestRewardPreview& preview) {
    rarityRows->Clear();
    const auto add = [this](LocID text, const std::string& icon, const auto& each) {
        if (each.Total() > 0 && each.Chance == 1)
            rarityRows->Add<UILocLabelTextMesh>().Set({text, {icon, std::to_string(each.Total())}});
    };
    for (const auto& [rarity, each] : std::map(preview.CardRewards.begin(), preview.CardRewards.end())) {
        if (rarity != CardRarityTypes::Common)
            add(NumCardRarityLocIds(rarity), Looks<UICardsSettings>().GetCardRarity(rarity).RarityTextAtlasName, each);
    }
    for (const auto& [rarity, each] : std::map(preview.MetaWumbleRewards.begin(), preview.MetaWumbleRewards.end()))
        add(NumMetaWumbleRarityLocIds(rarity), Looks<UIMetaWumbleSettings>().GetRarityGroup(rarity).RarityTextAtlasName,
            each);
    containsAtLeastText->setActive(rarityRows->Count() > 0);
    rarityRows->object().setActive(rarityRows->Count() > 0);
}

void ChestContentsPreviewUI::ShowProbabilityPopup() { publish(UIShowAllChestProbabilitiesPopupEvent{_chest}); }
