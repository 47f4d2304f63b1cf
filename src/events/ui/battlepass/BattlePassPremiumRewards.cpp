#include "events/ui/battlepass/BattlePassPremiumRewards.h"

#include "ads/api/VizeDozidReward.h"
#include "collections/api/MetaWumbleRewards.h"
#include "collections/wumbles/MetaWumbleInstance.h"
#include "collections/wumbles/MetaWumbleService.h"
#include "core/application/ServiceUtilities.h"
#include "core/config/ConfigService.h"
#include "engine/base/log.h"
#include "engine/scene/prefab.h"
#include "events/ui/battlepass/GeneralRewardUI.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "ui/widgets/AddressableImage.h"

CONTENT(BattlePassPremiumRewards, generalRewardUis, metaWumbleContainer, metaWumbleImage, metaWumbleName,
        metaWumbleCount, VizeDozidContainer, VizeDozidCount)

void BattlePassPremiumRewards::Setup(const std::vector<RewardHolder>& rewards) {
    const auto isLone = [&](RewardTypes kind) { return rewards.size() == 1 && rewards[0].RewardType == kind; };
    const bool isVizeDozid = isLone(RewardTypes::VizeDozid), isWumble = isLone(RewardTypes::SpecificMetaWumble);
    VizeDozidContainer->setActive(isVizeDozid);
    metaWumbleContainer->setActive(isWumble);
    if (isVizeDozid)
        VizeDozidCount->SetTextDirectly(BoostDurationText(rewards[0].GetRewardType<RewardVizeDozid>()->MinsToReward));
    if (isWumble) ShowWumble(*rewards[0].GetRewardType<RewardSpecificMetaWumble>());

    const size_t inTheRow = isVizeDozid || isWumble ? 0 : rewards.size();
    for (size_t i = 0; i < generalRewardUis.size(); ++i) {
        generalRewardUis[i]->object().setActive(i < inTheRow);
        if (i < inTheRow) generalRewardUis[i]->SetupReward(rewards[i]);
    }
}

void BattlePassPremiumRewards::ShowWumble(const RewardSpecificMetaWumble& copies) {
    const MetaWumbleInstance* wumble = ServiceUtilities::GetServiceItem<MetaWumbleService>().GetWumbleInstance(
        copies.MetaWumbleID, ConfigService::DEFAULT_ID);
    if (!wumble) return logError("Failed to find wumble instance {}", toJson(copies.MetaWumbleID).write());
    metaWumbleImage->SetSprite(wumble->Data.IconAddress);
    metaWumbleName->Set(wumble->Data.DisplayName);
    metaWumbleCount->Set({LocID("Pass_Copies"), {std::to_string(copies.Amount)}});
}
