#include "events/ui/battlepass/GeneralRewardUI.h"

#include "ads/api/VizeDozidReward.h"
#include "collections/api/MetaWumbleRewards.h"
#include "collections/wumbles/MetaWumbleInstance.h"
#include "collections/wumbles/MetaWumbleService.h"
#include "core/application/ServiceUtilities.h"
#include "core/config/ConfigService.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/PlayerLevels.h"
#include "core/save/data/VariantSet.h"
#include "core/text/DurationText.h"
#include "core/text/NumberText.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/scene/template.h"
#include "events/api/DareDiriReductionReward.h"
#include "events/battlepass/BattlePassSettings.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/ChestPopupMessages.h"
#include "rewards/inventory/ItemDisplayService.h"
#include "rewards/inventory/TestGroupVariantScalerService.h"
#include "rewards/kinds/RewardKind.h"
#include "rewards/ui/RewardLook.h"
#include "ui/api/PopupMessages.h"
#include "ui/settings/UIMetaWumbleSettings.h"
#include "ui/settings/UISettings.h"
#include "ui/widgets/AddressableImage.h"

CONTENT(GeneralRewardUI, image, countLabel, magicWumbleContainer, backgroundImage, wumbleImage, wumbleLabel, infoButton,
        forceMainGame, ACTION(UI_Info))

std::string BoostDurationText(int minutes) {
    return GetFormattedTimeFromSeconds(float(minutes) * 60, TimeFormatOptions::None, 4, false, true);
}

const char* GeneralRewardUI::CampaignId() const { return forceMainGame ? ConfigService::DEFAULT_ID : ""; }

void GeneralRewardUI::SetupReward(const RewardHolder& reward) {
    magicWumbleContainer->setActive(false);
    image->object().setActive(false);
    infoPressed = {};
    const auto icon = [&] { return LookOf(*reward.RewardData, CampaignId()).Icon; };
    switch (reward.RewardType) {
        case RewardTypes::DirectCurrency:
            ShowIcon(icon(), "+" + ToAbbreviatedString(reward.GetRewardType<RewardCurrency>()->Amount));
            break;
        case RewardTypes::Chest: {
            const auto& chests = *reward.GetRewardType<RewardChest>();
            ShowIcon(icon(), format("x{}", chests.Amount));
            infoPressed = callback([this, type = chests.ChestType] { ShowChestInfo(type); });
            break;
        }
        case RewardTypes::Card: ShowIcon(icon(), format("+{}", reward.GetRewardType<RewardCard>()->CardAmount)); break;
        case RewardTypes::Consumable: ShowItems(*reward.GetRewardType<RewardConsumable>()); break;
        case RewardTypes::SpecificMetaWumble: ShowWumble(*reward.GetRewardType<RewardSpecificMetaWumble>()); break;
        case RewardTypes::VizeDozid:
            ShowPortrait(MetaWumbleRarityTypes::Rare, icon(), LocID("King_Title_dgfzynn"));
            if (countLabel)
                countLabel->SetTextDirectly(BoostDurationText(reward.GetRewardType<RewardVizeDozid>()->MinsToReward));
            break;
        case RewardTypes::DareDiriReduction:
            ShowIcon(_configService->GetGlobalConfig<BattlePassSettings>().DarediriRewardItemSprite,
                     BoostDurationText(reward.GetRewardType<RewardDareDiriReduction>()->MinsToReward));
            infoPressed = callback([] { publish(UIShowInfoPopupEvent{.ShowBattlePassDareDiriInfoGroup = true}); });
            break;
        default: logError("{} is not a valid reward type!", RewardKind::NameOf(reward.RewardType));
    }
    infoButton->setActive(infoPressed && !InfoButtonDisabled);
}

void GeneralRewardUI::ShowIcon(const std::string& icon, std::string_view count) {
    image->object().setActive(true);
    image->SetSprite(icon);
    if (countLabel) countLabel->SetTextDirectly(count);
}

void GeneralRewardUI::ShowPortrait(MetaWumbleRarityTypes rarity, const std::string& picture, LocID name) {
    const auto* looks = _configService->GetDynamicConfig<UIMetaWumbleSettings>(CampaignId());
    magicWumbleContainer->setActive(true);
    if (looks) backgroundImage->SetSprite(looks->GetRarityGroup(rarity).RarityBGSpriteId);
    wumbleImage->SetSprite(picture);
    wumbleLabel->Set(name);
}

// As many as the player's test group will get.
void GeneralRewardUI::ShowItems(const RewardConsumable& items) {
    VariantSet set(items.VariantId, items.Count);
    ServiceUtilities::GetServiceItem<TestGroupVariantScalerService>().TryScale(items.VariantId, items.Count, set);
    const DisplayValues look = ServiceUtilities::GetServiceItem<ItemDisplayService>().GetDisplayValues(set);
    ShowIcon(look.Icon, look.DisplayText());
}

void GeneralRewardUI::ShowWumble(const RewardSpecificMetaWumble& copies) {
    const MetaWumbleInstance* wumble =
        ServiceUtilities::GetServiceItem<MetaWumbleService>().GetWumbleInstance(copies.MetaWumbleID, CampaignId());
    if (!wumble) return;
    ShowPortrait(wumble->Data.RarityType, wumble->Data.IconAddress, wumble->Data.DisplayName);
    if (countLabel) countLabel->Set({LocID("Pass_Copies"), {std::to_string(copies.Amount)}});
}

void GeneralRewardUI::ShowChestInfo(ChestTypes chest) const {
    const int progression = ServiceUtilities::GetServiceItem<PlayerLevels>().MainGameRewardProgressionLevel();
    publish(UIShowChestInfoPopupEvent{{.ChestType = chest,
                                       .ForceMainGame = forceMainGame,
                                       .ProgressionLevel = progression,
                                       .ConfigID = CampaignId()}});
}
