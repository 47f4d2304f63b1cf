#pragma once
#include <optional>

#include "core/config/ElementId.h"
#include "engine/data/fields.h"
#include "rewards/api/RewardData.h"

struct RewardResults;
struct SerializedRewardData;

// These functions serialise rewards as strings, for saves and gifts. Numbers have the same format on every device.

SerializedRewardData SerializeReward(const RewardData& reward);  // throws for display-only rewards
// Returns null for display-only rewards. Throws if a value is missing or invalid.
std::shared_ptr<RewardData> DeserializeReward(const SerializedRewardData& serialized);

// These functions serialise the FIELDS of a display-only step of the reward screen, such as the announcement of an
// unlocked card. They return nothing for other rewards.
std::optional<SerializedRewardData> SerializeNews(const RewardResults& step);
std::shared_ptr<RewardResults> DeserializeNews(const SerializedRewardData& serialized);

// A field of a reward, and the key under which it is saved. The key must never change.
class SavedRewardField {
public:
    template <class T>
    SavedRewardField(const char* key, T& value) : SavedRewardField(key, typeOf<T>(), &value) {}
    SavedRewardField(const char* key, const Type& type, void* value) : Key(key), _type(&type), _value(value) {}

    const char* Key;
    bool MayBeMissing = false;
    bool MayBeNegative = false;
    bool IsNegative() const;
    std::string Write() const;
    void Read(const std::string& text) const;  // throws an Error if the text is invalid

private:
    const Type* _type;
    void* _value;
};
using SavedRewardFields = std::vector<SavedRewardField>;

// Returns all FIELDS of a reward, including those of its base classes. Fields that are missing in a save keep their
// defaults.
SavedRewardFields ValuesOfFields(const Type& reward, void* values);
