#pragma once
#include "core/application/InjectFromLevel.h"
#include "core/types/CurrencyTypes.h"
#include "core/types/RewardTypes.h"
#include "engine/scene/scene.h"

class AddressableImage;
class ICardInfo;
class UILocLabelTextMesh;
struct LTESettings;

// Summarises all flag rewards of an event in one line: their total of one currency, or their best chest.
class LTERewardSummary : public Component {
public:
    void CalculateRewardAmounts(const LTESettings& event);

protected:
    RewardTypes _rewardTypeDisplayed = RewardTypes::DirectCurrency;  // DirectCurrency or Chest
    CurrencyTypes _currencyType{};
    Ref<UILocLabelTextMesh> _rewardText;
    Ref<AddressableImage> _addressableImage;

private:
    InjectFromLevel<ICardInfo> _cards;
};
