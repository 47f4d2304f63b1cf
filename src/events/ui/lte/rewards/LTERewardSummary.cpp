#include "events/ui/lte/rewards/LTERewardSummary.h"

#include <algorithm>

#include "core/config/ConfigService.h"
#include "engine/base/log.h"
#include "engine/scene/prefab.h"
#include "events/api/LTESettings.h"
#include "events/lte/FlagRewards.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/cards/ICardInfo.h"
#include "rewards/ui/RewardLook.h"
#include "ui/widgets/AddressableImage.h"

CONTENT(LTERewardSummary, _rewardTypeDisplayed, _currencyType, _rewardText, _addressableImage)

void LTERewardSummary::CalculateRewardAmounts(const LTESettings& event) {
    RewardCurrency total(_currencyType);
    RewardChest best(ChestTypes::Wooden);
    for (const RewardHolder& entry : event.AllRewardData) {
        const auto reward = ScaledFlagReward(entry.RewardData, *_cards);
        const auto* currency = dynamic_cast<const RewardCurrency*>(reward.get());
        if (currency && currency->CurrencyType == _currencyType) total.Amount += currency->Amount;
        if (const auto* chest = dynamic_cast<const RewardChest*>(reward.get()))
            best.ChestType = std::max(best.ChestType, chest->ChestType);
    }
    const auto show = [this](const RewardData& reward) {
        _addressableImage->SetSprite(LookOf(reward).Icon);
        _rewardText->Set(CaptionOf(reward, ConfigService::DEFAULT_ID));
    };
    switch (_rewardTypeDisplayed) {
        case RewardTypes::DirectCurrency: return show(total);
        case RewardTypes::Chest: return show(best);
        default: logError("The Reward type isn't supported {}", enumName(_rewardTypeDisplayed));
    }
}
