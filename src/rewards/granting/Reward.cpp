#include "rewards/granting/Reward.h"

#include "engine/base/format.h"
#include "rewards/kinds/RewardKind.h"

CONTENT(Reward, RewardHolder)
CONTENT(MiniGameRewardBase, BASE(Reward))

bool PaysNothing(const Asset<Reward>& reward) { return !reward || !reward->RewardHolder.RewardData; }

namespace {
struct WrittenHolder {
    std::string RewardType;
    Json RewardData = Json::object();
    FIELDS(RewardType, RewardData)
};
}  // namespace

std::shared_ptr<RewardData> MakeReward(RewardTypes kind) {
    const RewardKind* found = RewardKind::Find(kind);
    return found ? found->Make() : nullptr;
}

void JsonConverter<RewardHolder>::write(const RewardHolder& holder, Json& json) {
    json = nullptr;
    if (!holder.RewardData) return;
    const RewardKind& kind = RewardKind::Of(*holder.RewardData);
    json.set("RewardType", kind.Name());
    json.set("RewardData", writeFields(kind.Fields(), dynamic_cast<const void*>(holder.RewardData.get()), true));
}

bool JsonConverter<RewardHolder>::read(RewardHolder& holder, const Json& json, FieldReader& reader) {
    holder = {};
    if (json.isNull()) return true;
    WrittenHolder written;
    if (!reader.read(typeOf<WrittenHolder>(), &written, json)) return false;
    const RewardKind* kind = RewardKind::Find(written.RewardType);
    if (!kind) {
        reader.error(json, "it needs a RewardType that the player can be given" +
                               didYouMean(written.RewardType, RewardKind::Names()));
        return false;
    }
    const std::shared_ptr<RewardData> reward = kind->Make();
    reader.read(kind->Fields(), dynamic_cast<void*>(reward.get()), written.RewardData);
    holder = RewardHolder(reward);
    return true;
}
