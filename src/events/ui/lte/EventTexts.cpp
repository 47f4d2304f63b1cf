#include "events/ui/lte/EventTexts.h"

#include "collections/api/MetaWumbleRewards.h"
#include "core/application/ServiceUtilities.h"
#include "core/config/ConfigService.h"
#include "core/save/PlayerLevels.h"
#include "core/text/NumberText.h"
#include "rewards/api/CardPopupMessages.h"
#include "rewards/api/ChestPopupMessages.h"
#include "rewards/api/RewardData.h"
#include "rewards/chests/ChestSettings.h"
#include "ui/settings/UICurrencySettings.h"

template <class Settings>
static const Settings& OfMainCampaign() {
    return ServiceUtilities::GetServiceItem<ConfigService>().GetDynamicConfigOrEmpty<Settings>(
        ConfigService::DEFAULT_ID);
}

static LocStruct CountOf(const char* several, int count) {
    if (count == 1) return LocID("Event_OneItem");
    return {LocID(several), {std::to_string(count)}};
}

LocStruct EventRewardText(const RewardData& reward) {
    if (const auto* currency = dynamic_cast<const RewardCurrency*>(&reward)) {
        const LocID name = OfMainCampaign<UICurrencySettings>().GetCurrency(currency->CurrencyType).CurrencyDisplayName;
        return {LocID("Event_AmountAndName"), {ToNormalSeparatorString(currency->Amount), name}};
    }
    if (const auto* chest = dynamic_cast<const RewardChest*>(&reward))
        return OfMainCampaign<AllChestSettings>().GetChestSettings(chest->ChestType).GetLocID();
    if (const auto* cards = dynamic_cast<const RewardCard*>(&reward)) return CountOf("Event_Cards", cards->CardAmount);
    if (const auto* card = dynamic_cast<const RewardSpecificCard*>(&reward))
        return CountOf("Event_Cards", card->CardAmount);
    if (const auto* wumble = dynamic_cast<const RewardSpecificMetaWumble*>(&reward))
        return CountOf("Event_Copies", wumble->Amount);
    return {};
}

static const RewardCurrency* AsSyrup(const RewardData& reward) {
    const auto* currency = dynamic_cast<const RewardCurrency*>(&reward);
    return currency && currency->CurrencyType == CurrencyTypes::Syrup ? currency : nullptr;
}

bool CanExplainEventReward(const RewardData& reward) {
    return reward.RewardType() == RewardTypes::Chest || reward.RewardType() == RewardTypes::Card || AsSyrup(reward);
}

void ExplainEventReward(const RewardData& reward, bool forceMainGame) {
    const std::string main = ConfigService::DEFAULT_ID;
    if (const auto* chest = dynamic_cast<const RewardChest*>(&reward)) {
        const int stage = ServiceUtilities::GetServiceItem<PlayerLevels>().MainGameRewardProgressionLevel();
        publish(UIShowChestInfoPopupEvent{{.ChestType = chest->ChestType,
                                           .ForceMainGame = forceMainGame,
                                           .ProgressionLevel = stage,
                                           .ConfigID = main}});
    } else if (const auto* cards = dynamic_cast<const RewardCard*>(&reward)) {
        publish(UIShowCardRewardInfoPopupEvent{.CardRarityType = cards->CardType,
                                               .Amount = cards->CardAmount,
                                               .ConfigID = main,
                                               .ForceMainGame = forceMainGame});
    } else if (const RewardCurrency* syrup = AsSyrup(reward)) {
        publish(UIShowCardRewardInfoPopupEvent{.Amount = int(syrup->Amount), .ConfigID = main, .ShowSyrupInfo = true});
    }
}
