#pragma once
#include "core/config/ElementId.h"
#include "engine/data/fields.h"
#include "rewards/api/RewardData.h"

struct SerializedRewardData;

// Rewards as texts, for saves and gifts, in the form that their kinds give them. Numbers are written the same on every
// device.

SerializedRewardData SerializeReward(const RewardData& reward);  // throws for a kind that has no such form
// Null for such a kind; throws when a value is missing or cannot be read.
std::shared_ptr<RewardData> DeserializeReward(const SerializedRewardData& serialized);

// A value of a reward under its key, which never changes.
class SavedRewardValue {
public:
    template <class T>
    SavedRewardValue(const char* key, T& value) : Key(key), _value(&value), _write(&WriteAs<T>), _read(&ReadAs<T>) {}

    const char* Key;
    std::string Write() const { return _write(_value); }
    void Read(const std::string& text) const { _read(_value, text); }  // throws an Error that names the text

private:
    template <class T>
    static std::string WriteAs(const void* value) {
        if constexpr (std::is_enum_v<T>)
            return enumName(*static_cast<const T*>(value));
        else
            return TextOf(*static_cast<const T*>(value));
    }
    template <class T>
    static void ReadAs(void* value, const std::string& text) {
        if constexpr (std::is_enum_v<T>)
            *static_cast<T*>(value) = static_cast<T>(NumberOf(typeOf<T>(), text));
        else
            ReadText(text, *static_cast<T*>(value));
    }
    static std::string TextOf(int value);
    static std::string TextOf(double value);
    static std::string TextOf(ElementId value);
    static std::string TextOf(const std::string& value) { return value; }
    static void ReadText(const std::string& text, int& value);
    static void ReadText(const std::string& text, double& value);
    static void ReadText(const std::string& text, ElementId& value);
    static void ReadText(const std::string& text, std::string& value) { value = text; }
    static int NumberOf(const Type& enumeration, const std::string& text);  // by name or number

    void* _value;
    std::string (*_write)(const void* value);
    void (*_read)(void* value, const std::string& text);
};
using SavedRewardValues = std::vector<SavedRewardValue>;
