#include "rewards/granting/Reward.h"

#include <algorithm>

#include "engine/base/format.h"

// Rewards in content files.

CONTENT(Reward, RewardHolder)
CONTENT(MiniGameRewardBase, BASE(Reward))

namespace {
struct RewardClass {
    RewardTypes kind;
    std::shared_ptr<RewardData> (*make)();
    const Type& (*type)();
};

template <class T>
std::shared_ptr<RewardData> makeAs() {
    return std::make_shared<T>();
}

template <class... T>
const RewardClass* findAmong(RewardTypes kind) {
    static constexpr RewardClass classes[] = {{T::KIND, &makeAs<T>, &typeOf<T>}...};
    const RewardClass* found = std::ranges::find(classes, kind, &RewardClass::kind);
    return found == std::end(classes) ? nullptr : found;
}

const RewardClass* classOf(RewardTypes kind) {
    return findAmong<
        RewardCurrency, RewardCurrencyInSeconds, RewardCurrencyWithStageScaling, RewardMiniGameScaledCurrency,
        RewardChest, RewardCard, RewardSpecificCard, RewardCardWithStageScaling, RewardScaledCard,
        RewardSpecificMetaWumble, RewardPetOutfit, RewardConsumable, RewardTimeSkip, RewardWorker, RewardDareDiri,
        RewardAdFree, RewardVizeDozid, RewardPremiumBattlePass, RewardDareDiriReduction, RewardLeaderboard,
        RewardCoopRaceGroup, RewardCoopRaceLeaderBoard, RewardCardUnlocking, RewardPetRaceGateCleared,
        RewardPetRaceBoneUncovered, RewardPetRaaceBone, RewardMetaWumbleActivation, RewardMetaWumbleUnlock>(kind);
}

struct WrittenHolder {
    std::optional<RewardTypes> RewardType;
    Json RewardData = Json::object();
    FIELDS(RewardType, RewardData)
};
}  // namespace

std::shared_ptr<RewardData> MakeReward(RewardTypes kind) {
    const RewardClass* rewardClass = classOf(kind);
    return rewardClass ? rewardClass->make() : nullptr;
}

std::shared_ptr<RewardData> ReadReward(RewardTypes kind, const Json& fields, FieldReader& reader) {
    std::shared_ptr<RewardData> reward = MakeReward(kind);
    if (reward) reader.read(classOf(kind)->type(), dynamic_cast<void*>(reward.get()), fields);
    return reward;
}

void FieldForm<RewardHolder>::write(const RewardHolder& holder, Json& json) {
    json = nullptr;
    if (!holder.RewardData) return;
    json.set("RewardType", enumName(holder.RewardType));
    json.set("RewardData", writeFields(classOf(holder.RewardData->RewardType())->type(),
                                       dynamic_cast<const void*>(holder.RewardData.get()), true));
}

bool FieldForm<RewardHolder>::read(RewardHolder& holder, const Json& json, FieldReader& reader) {
    holder = {};
    if (json.isNull()) return true;
    WrittenHolder written;
    if (!reader.read(typeOf<WrittenHolder>(), &written, json)) return false;
    const auto reward = written.RewardType ? ReadReward(*written.RewardType, written.RewardData, reader) : nullptr;
    if (reward)
        holder = RewardHolder(reward);
    else
        reader.error(json, "it needs a RewardType that the player can be given");
    return bool(reward);
}
