#include "rewards/RewardGrantingService.h"

#include <cmath>

#include "core/save/CurrencyMessages.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/SerializedRewardData.h"
#include "core/text/NumberText.h"
#include "core/util/Numbers.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "hud/api/HudMessages.h"

static const std::string& valueOf(const SerializedRewardData& reward, const char* key) {
    const auto found = reward.RewardData.find(key);
    if (found == reward.RewardData.end()) throw Error("it has no {}", key);
    return found->second;
}

template <class Enum>
static Enum toEnum(const std::string& name) {
    Enum value{};
    if (!enumFrom(name, value)) throw Error("'{}' is none of the {}", name, typeName<Enum>());
    return value;
}

static double toNumber(const std::string& text) {
    double number = 0;
    if (!ParseReal(text, number) || !std::isfinite(number)) throw Error("'{}' is no number", text);
    return number;
}

std::shared_ptr<RewardData> RewardGrantingService::CreateRewardInstance(const SerializedRewardData& rewardData) const {
    if (toEnum<RewardTypes>(rewardData.RewardType) != RewardTypes::DirectCurrency) return nullptr;
    auto reward = std::make_shared<RewardCurrency>();
    reward->CurrencyType = toEnum<CurrencyTypes>(valueOf(rewardData, "CurrencyType"));
    reward->Amount = toNumber(valueOf(rewardData, "Amount"));
    return reward;
}

std::vector<std::unique_ptr<RewardResults>> RewardGrantingService::GetRewardResults(
    std::shared_ptr<const RewardData> reward, GridVector gridVector, Vec3 pos, bool) {
    const auto* currency = dynamic_cast<const RewardCurrency*>(reward.get());
    if (!currency) throw Error("RewardType {} has no results", enumName(reward->RewardType()));
    auto result = std::make_unique<CurrencyRewardResults>();
    result->Amount = currency->Amount;
    result->UseScreenSpace = dot(pos, pos) >= 1e-10f;
    result->Pos = result->UseScreenSpace ? pos : gridVector.ToVec3XZ();
    result->RewardGiven = std::move(reward);
    std::vector<std::unique_ptr<RewardResults>> results;
    results.push_back(std::move(result));
    return results;
}

static void publishDirectCurrency(CurrencyRewardResults& result, const RewardGrant& grant) {
    const auto& reward = dynamic_cast<const RewardCurrency&>(*result.RewardGiven);
    result.Amount = Truncate<int32_t>(RoundHalfEven(float(reward.Amount * grant.multiplier)));
    if (grant.holdReward) publish(SetUICurrencyReserveEvent{reward.CurrencyType, result.Amount});
    publish(GrantCurrencyEvent{.Type = reward.CurrencyType,
                               .Amount = result.Amount,
                               .ShowFlyout = !grant.holdReward && !grant.ignoreVisuals,
                               .Pos = result.Pos,
                               .ScreenSpace = result.UseScreenSpace,
                               .CollectionMethod = CollectionMethodTypes::FromCrate,
                               .ForceMainGame = grant.forceMainGame});
}

void RewardGrantingService::PublishReward(RewardResults& results, const RewardGrant& grant) {
    if (!results.RewardGiven) return logError("Null Ref for publishing rewards");
    auto* currency = dynamic_cast<CurrencyRewardResults*>(&results);
    if (!currency) return;
    publishDirectCurrency(*currency, grant);
    publish(SaveGameEvent{.EndOfFrame = true,
                          .Source = format("PublishReward {}", enumName(results.RewardGiven->RewardType()))});
}

void RewardGrantingService::ReleaseRewardResults(const RewardResults& results) {
    const auto* currency = dynamic_cast<const CurrencyRewardResults*>(&results);
    if (!currency) return;
    publish(ReleaseReserveHudCurrencyEvent{
        .CurrencyType = dynamic_cast<const RewardCurrency&>(*results.RewardGiven).CurrencyType,
        .Amount = currency->Amount,
        .ShowFlyout = true,
        .Pos = currency->Pos,
        .UseWorldSpace = !currency->UseScreenSpace});
}
