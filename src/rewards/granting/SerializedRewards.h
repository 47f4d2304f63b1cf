#pragma once
#include <optional>

#include "core/config/ElementId.h"
#include "engine/data/fields.h"
#include "rewards/api/RewardData.h"

struct RewardResults;
struct SerializedRewardData;

// These functions write rewards as texts, for saves and gifts, and read them back. Numbers are written the same on
// every device.

SerializedRewardData SerializeReward(const RewardData& reward);  // throws for a kind that is only shown
// Returns null for a kind that is only shown. Throws if a value is missing or cannot be read.
std::shared_ptr<RewardData> DeserializeReward(const SerializedRewardData& serialized);

// Writes down a step of the reward screen that gives nothing, but tells news such as an unlocked card: the FIELDS of
// its results. Returns nothing for all other results.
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
    void Read(const std::string& text) const;  // throws an Error that names the text

private:
    const Type* _type;
    void* _value;
};
using SavedRewardFields = std::vector<SavedRewardField>;

// All values that the FIELDS of a reward name. A field that a saved reward does not have keeps its default.
SavedRewardFields ValuesOfFields(const Type& reward, void* values);
