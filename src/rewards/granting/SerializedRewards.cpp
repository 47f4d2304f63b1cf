#include "rewards/granting/SerializedRewards.h"

#include <cmath>

#include "core/save/data/SerializedRewardData.h"
#include "core/text/NumberText.h"
#include "engine/base/error.h"
#include "rewards/kinds/RewardKind.h"

std::string SavedRewardValue::TextOf(int value) { return format("{}", value); }
std::string SavedRewardValue::TextOf(double value) { return format("{}", value); }
std::string SavedRewardValue::TextOf(ElementId value) { return value.ToString(); }

void SavedRewardValue::ReadText(const std::string& text, int& value) {
    if (!ParseWhole(text, value)) throw Error("'{}' is no whole number", text);
}

void SavedRewardValue::ReadText(const std::string& text, double& value) {
    if (!ParseReal(text, value) || !std::isfinite(value)) throw Error("'{}' is no number", text);
}

void SavedRewardValue::ReadText(const std::string& text, ElementId& value) { value = ElementId::Parse(text); }

int SavedRewardValue::NumberOf(const Type& enumeration, const std::string& text) {
    int number = 0;
    long long named = 0;
    if (ParseWhole(text, number)) return number;
    if (!enumFrom(enumeration, text, named)) throw Error("'{}' is none of the {}", text, enumeration.name);
    return int(named);
}

SerializedRewardData SerializeReward(const RewardData& reward) {
    const RewardKind& kind = RewardKind::Of(reward);
    SerializedRewardData serialized{.RewardType = kind.Name()};
    for (const SavedRewardValue& value : kind.ValuesOf(const_cast<RewardData&>(reward)))
        serialized.RewardData[value.Key] = value.Write();
    if (serialized.RewardData.empty()) throw Error("A reward of the kind {} cannot be written down", kind.Name());
    return serialized;
}

static const RewardKind* kindNamed(const std::string& text) {
    if (const RewardKind* kind = RewardKind::Find(text)) return kind;
    RewardTypes type{};
    SavedRewardValue("RewardType", type).Read(text);
    return RewardKind::Find(type);
}

std::shared_ptr<RewardData> DeserializeReward(const SerializedRewardData& serialized) {
    const RewardKind* kind = kindNamed(serialized.RewardType);
    if (!kind) return nullptr;
    const std::shared_ptr<RewardData> reward = kind->Make();
    const SavedRewardValues values = kind->ValuesOf(*reward);
    for (const SavedRewardValue& value : values) {
        const auto found = serialized.RewardData.find(value.Key);
        if (found == serialized.RewardData.end()) throw Error("it has no {}", value.Key);
        value.Read(found->second);
    }
    return values.empty() ? nullptr : reward;
}
