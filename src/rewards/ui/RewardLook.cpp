#include "rewards/ui/RewardLook.h"

#include "core/application/ServiceUtilities.h"
#include "core/config/ConfigService.h"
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

RewardLook ScaledLookOf(const RewardData& reward, std::string_view campaign) {
    const auto* items = dynamic_cast<const RewardConsumable*>(&reward);
    if (!items) return LookOf(reward, campaign);
    VariantSet scaled;
    ServiceUtilities::GetServiceItem<TestGroupVariantScalerService>().TryScale(items->VariantId, items->Count, scaled);
    const DisplayValues look = ServiceUtilities::GetServiceItem<ItemDisplayService>().GetDisplayValues(scaled);
    return {look.Icon, look.DisplayText()};
}

LocID TitleOf(const RewardData& reward, std::string_view campaign) {
    return RewardKind::Of(reward).TitleOfReward(reward, campaign);
}

LocStruct CaptionOf(const RewardData& reward, std::string_view campaign) {
    return RewardKind::Of(reward).CaptionOfReward(reward, campaign);
}

std::string RewardExplanationRequest::CampaignId() const { return IsForMainGame ? ConfigService::DEFAULT_ID : ""; }

bool CanExplain(const RewardData& reward) { return RewardKind::Of(reward).CanExplainReward(reward); }

void ExplainReward(const RewardData& reward, const RewardExplanationRequest& request) {
    RewardKind::Of(reward).ExplainReward(reward, request);
}
