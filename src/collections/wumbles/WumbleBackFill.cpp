#include "collections/wumbles/WumbleBackFill.h"

#include "analytics/api/ClaimAnalyticEvent.h"
#include "collections/api/MetaWumbleMessages.h"
#include "collections/api/MetaWumbleRewards.h"
#include "collections/api/MetaWumbleSettings.h"
#include "collections/wumbles/GlobalMetaWumbleSettings.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "engine/base/format.h"
#include "engine/base/message.h"
#include "rewards/granting/IRewardGrantingService.h"

UIShowMetaWumbleBackFillPopupEvent GrantWumbleBackFill(ConfigService& config, const CampaignProgress& progress,
                                                       IRewardGrantingService& granting) {
    UIShowMetaWumbleBackFillPopupEvent gift;
    const Asset<MetaWumbleBackFillingData>& table = config.GetGlobalConfig<GlobalMetaWumbleSettings>().BackFillData;
    if (!table) return gift;
    const MetaWumbleBackFillData row = table->GiftAt(progress.CurrentMainLevelIndex());
    ClaimAnalyticEvent claim{.ClaimSource = "MagicWumble_BackFill"};
    int count = 0;
    const auto give = [&](std::shared_ptr<const RewardData> reward) {
        const size_t first = gift.Rewards.size();
        granting.GrantForScreen(std::move(reward), gift.Rewards,
                                {.rewardReceivedFrom = RewardReceivedFrom::FromMagicWumbleBackFill},
                                {.allowScaling = true});
        claim.Rewards.set(format("r{}", ++count),
                          gift.Rewards.at(first)->GetRewardAnalytics(progress.CurrentRewardProgressionLevel()));
    };
    if (row.Currency >= 1) give(std::make_shared<RewardCurrency>(CurrencyTypes::Syrup, row.Currency));
    const auto& wumbles = config.GetDynamicConfigOrEmpty<MetaWumbleSettings>(ConfigService::DEFAULT_ID).AllMetaWumbles;
    for (size_t i = 0; i < row.Rewards.size() && i < wumbles.size(); ++i) {
        if (row.Rewards[i] <= 0) continue;
        give(std::make_shared<RewardSpecificMetaWumble>(wumbles[i]->Id, row.Rewards[i]));
        gift.Portraits.push_back(wumbles[i]->IconAddress);
    }
    if (count > 0) publish(claim);
    return gift;
}
