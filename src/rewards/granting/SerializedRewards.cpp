#include "rewards/granting/SerializedRewards.h"

#include <cmath>

#include "core/text/NumberText.h"
#include "engine/base/error.h"

namespace {
// Shows a visitor the values of a reward under their keys, which saves and gifts rely on. False for a kind without any.
template <class Visit>
bool visitSavedValues(RewardData& reward, Visit visit) {
    if (auto* worker = dynamic_cast<RewardWorker*>(&reward)) {
        visit("Amount", worker->WorkerModifier);
    } else if (auto* currency = dynamic_cast<RewardCurrency*>(&reward)) {
        visit("CurrencyType", currency->CurrencyType);
        visit("Amount", currency->Amount);
    } else if (auto* chest = dynamic_cast<RewardChest*>(&reward)) {
        visit("ChestType", chest->ChestType);
        visit("Amount", chest->Amount);
    } else if (auto* anyCard = dynamic_cast<RewardCard*>(&reward)) {
        visit("Amount", anyCard->CardAmount);
        visit("CardRarityType", anyCard->CardType);
    } else if (auto* card = dynamic_cast<RewardSpecificCard*>(&reward)) {
        visit("Amount", card->CardAmount);
        visit("CardID", card->CardID);
    } else if (auto* item = dynamic_cast<RewardConsumable*>(&reward)) {
        visit("ConsumableID", item->VariantId);
        visit("Amount", item->Count);
    } else if (auto* wumble = dynamic_cast<RewardSpecificMetaWumble*>(&reward)) {
        visit("Amount", wumble->Amount);
        visit("MetaWumbleID", wumble->MetaWumbleID);
    } else if (auto* vizeDozid = dynamic_cast<RewardVizeDozid*>(&reward)) {
        visit("Amount", vizeDozid->MinsToReward);
    } else {
        return false;
    }
    return true;
}

template <class T>
std::string savedText(const T& value) {
    if constexpr (std::is_enum_v<T>)
        return enumName(value);
    else if constexpr (std::is_same_v<T, ElementId>)
        return value.ToString();
    else
        return format("{}", value);
}

template <class T>
T savedValue(const std::string& text) {
    T value{};
    if constexpr (std::is_enum_v<T>) {
        int number = 0;
        if (ParseWhole(text, number)) return static_cast<T>(number);
        if (!enumFrom(text, value)) throw Error("'{}' is none of the {}", text, typeName<T>());
    } else if constexpr (std::is_same_v<T, double>) {
        if (!ParseReal(text, value) || !std::isfinite(value)) throw Error("'{}' is no number", text);
    } else if constexpr (std::is_same_v<T, int>) {
        if (!ParseWhole(text, value)) throw Error("'{}' is no whole number", text);
    } else if constexpr (std::is_same_v<T, ElementId>) {
        value = ElementId::Parse(text);
    } else {
        value = text;
    }
    return value;
}
}  // namespace

SerializedRewardData SerializeReward(const RewardData& reward) {
    SerializedRewardData serialized{.RewardType = enumName(reward.RewardType())};
    const auto write = [&](const char* key, const auto& value) { serialized.RewardData[key] = savedText(value); };
    if (!visitSavedValues(const_cast<RewardData&>(reward), write))
        throw Error("A reward of the kind {} cannot be written down", serialized.RewardType);
    return serialized;
}

std::shared_ptr<RewardData> DeserializeReward(const SerializedRewardData& serialized) {
    const auto read = [&]<class T>(const char* key, T& value) {
        const auto found = serialized.RewardData.find(key);
        if (found == serialized.RewardData.end()) throw Error("it has no {}", key);
        value = savedValue<T>(found->second);
    };
    const std::shared_ptr<RewardData> reward = MakeReward(savedValue<RewardTypes>(serialized.RewardType));
    return reward && visitSavedValues(*reward, read) ? reward : nullptr;
}
