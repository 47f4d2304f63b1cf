#include "core/maker/DataProfile.h"

#include "core/maker/DataProfileManager.h"
#include "core/maker/ValueText.h"
#include "core/util/ClassName.h"
#include "engine/base/log.h"

CONTENT(DataProfile, keyedData)

static KeyedDataType TypeOf(const Json& value) {
    switch (value.kind()) {
        case Json::Kind::Real: return KeyedDataType::Float;
        case Json::Kind::Text: return KeyedDataType::String;
        case Json::Kind::Bool: return KeyedDataType::Bool;
        default: return KeyedDataType::Int;
    }
}

const Json* DataProfile::Find(std::string_view key, KeyedDataType type) const {
    const Json* value = _values.find(key);
    return value && TypeOf(*value) == type ? value : nullptr;
}

int DataProfile::ReadKeyedInt(std::string_view key, int defaultValue) {
    const Json* value = Find(key, KeyedDataType::Int);
    return value ? int(value->asInteger()) : defaultValue;
}

float DataProfile::ReadKeyedFloat(std::string_view key, float defaultValue) const {
    const Json* value = Find(key, KeyedDataType::Float);
    return value ? float(value->asReal()) : defaultValue;
}

std::string DataProfile::ReadKeyedString(std::string_view key, std::string_view defaultValue) const {
    const Json* value = Find(key, KeyedDataType::String);
    return value ? value->asText() : std::string(defaultValue);
}

bool DataProfile::ReadKeyedBool(std::string_view key, bool defaultValue) const {
    const Json* value = Find(key, KeyedDataType::Bool);
    return value ? value->asBool() : defaultValue;
}

bool DataProfile::Write(std::string_view key, Json value) {
    _values.set(key, std::move(value));
    return true;
}

bool DataProfile::SaveProfile() { return _manager && _manager->Save(*this); }

std::string DataProfile::ToString() const { return format("{} ({})", Name, ClassName(typeid(*this))); }

static std::string TextOf(const Json& value) {
    switch (value.kind()) {
        case Json::Kind::Real: return format("{}", value.asReal());
        case Json::Kind::Text: return value.asText();
        case Json::Kind::Bool: return value.asBool() ? "True" : "False";
        default: return format("{}", value.asInteger());
    }
}

void DataProfile::ProcessPreSerialisation() {
    keyedData.clear();
    for (const auto& [key, value] : _values.members()) keyedData.push_back({key, TypeOf(value), TextOf(value)});
}

template <class T>
static bool Parse(const std::string& text, Json& value) {
    T parsed;
    if (!ParseValue(text, parsed)) return false;
    value = Json(parsed);
    return true;
}

// The parser and the log name for each KeyedDataType, in the order of the enum.
static constexpr struct {
    bool (*parse)(const std::string& text, Json& value);
    const char* name;
} Forms[] = {
    {Parse<int>, "an integer"}, {Parse<float>, "a float"}, {Parse<std::string>, "a text"}, {Parse<bool>, "a bool"}};

void DataProfile::ProcessPostDeserialisation() {
    _values = Json::object();
    for (const auto& [key, type, data] : keyedData) {
        Json value;
        if (!key) {
            logError("{} contains keyed data with a null key value. Skipping", ToString());
        } else if (const Json* kept = _values.find(*key)) {
            logError("{} contains a duplicate key value '{}'. The following value '{}' will be dropped in favour of {}",
                     ToString(), *key, data, TextOf(*kept));
        } else if (size_t(type) >= std::size(Forms)) {
            logError("{} contains the keyed data '{}' with an unknown data type {}. Skipping", ToString(), *key,
                     enumName(type));
        } else if (!Forms[size_t(type)].parse(data, value)) {
            logError("{} failed to parse the data '{}' stored under the key '{}' to {}. Skipping", ToString(), data,
                     *key, Forms[size_t(type)].name);
        } else {
            Write(*key, value);
        }
    }
}
