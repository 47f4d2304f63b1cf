#include "rewards/ui/RewardLook.h"

#include "core/application/ServiceUtilities.h"
#include "rewards/inventory/ItemDisplayService.h"
#include "rewards/inventory/TestGroupVariantScalerService.h"
#include "rewards/kinds/RewardIcons.h"
#include "rewards/kinds/RewardKind.h"
#include "ui/settings/UISettings.h"

RewardLook LookOf(const RewardData& reward, std::string_view campaign) {
    return RewardKind::Of(reward).LookOfReward(reward, campaign);
}

RewardLook LookOf(const RewardResults& results) {
    if (!results.RewardGiven) return {RewardIcons().Shared().AnyRewardIcon, ""};
    return RewardKind::Of(*results.RewardGiven).LookOfResults(results);
}

DisplayValues ScaledItemsOf(const RewardConsumable& items) {
    VariantSet scaled;
    ServiceUtilities::GetServiceItem<TestGroupVariantScalerService>().TryScale(items.VariantId, items.Count, scaled);
    return ServiceUtilities::GetServiceItem<ItemDisplayService>().GetDisplayValues(scaled);
}
