#include "rewards/granting/RewardGrantingService.h"

#include "core/config/ConfigService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/SerializedRewardData.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "rewards/cards/CardSettings.h"
#include "rewards/granting/SerializedRewards.h"
#include "rewards/kinds/RewardKind.h"

bool RewardGrantingService::CanGive(const RewardKind& kind) const { return !kind.NeedsLevel() || IsInLevel(); }

RewardResultsList RewardGrantingService::GetRewardResults(std::shared_ptr<const RewardData> reward,
                                                          const RewardSourcePosition& origin) {
    if (!reward) throw Error("There is no reward to get the results of");
    const RewardKind& kind = RewardKind::Of(*reward);
    if (!CanGive(kind)) throw Error("RewardType {} has no results", kind.Name());
    return kind.GetResults(std::move(reward), origin, *_scope);
}

RewardResultsList RewardGrantingService::GetRewardResults(const SerializedRewardData& serializedReward) {
    const std::shared_ptr<RewardData> reward = CreateRewardInstance(serializedReward);
    if (!reward) return {};
    RewardKind::Of(*reward).CheckValues(*reward, *_scope);
    return GetRewardResults(reward, {.gridVector = GridVector::Null});
}

std::shared_ptr<RewardData> RewardGrantingService::CreateRewardInstance(const SerializedRewardData& rewardData) const {
    std::shared_ptr<RewardData> reward = DeserializeReward(rewardData);
    if (auto* copies = dynamic_cast<RewardSpecificCard*>(reward.get())) {
        const auto& cards = _scope->get<ConfigService>().GetDynamicConfigOrEmpty<CardSettings>();
        if (const CardData* card = cards.TryGetSavedCard(copies->CardID)) copies->CardID = card->name();
    }
    return reward;
}

void RewardGrantingService::PublishReward(RewardResults& results, const RewardGrantOptions& grant) {
    if (!results.RewardGiven) return logError("Null Ref for publishing rewards");
    const RewardKind& kind = RewardKind::Of(*results.RewardGiven);
    const bool isGiven = CanGive(kind) && kind.Publish(results, grant, *_scope);
    const bool isInBox = grant.boxType != RewardBoxTypes::None;  // the player still has to open the box
    if (isGiven || IsInLevel()) {
        publish(SaveGameEvent{
            .EndOfFrame = true, .HasPlayed = !isInBox, .Source = format("PublishReward {}", kind.Name())});
    }
}

void RewardGrantingService::ReleaseRewardResults(const RewardResults& results) {
    const RewardKind* kind = results.RewardGiven ? &RewardKind::Of(*results.RewardGiven) : nullptr;
    if (kind && CanGive(*kind)) kind->ReleaseHeld(results, *_scope);
}

bool RewardGrantingService::CheckIfResultIsTakingReward(const RewardResults& results) const {
    return results.RewardGiven && RewardKind::Of(*results.RewardGiven).TakesAway(*results.RewardGiven);
}

void RewardGrantingService::RevokeReward(const RewardData& reward) { RewardKind::Of(reward).RevokeGiven(reward); }
