#include "rewards/granting/SerializedRewards.h"

#include <cmath>

#include "core/save/data/SerializedRewardData.h"
#include "core/text/NumberText.h"
#include "engine/base/error.h"
#include "rewards/kinds/RewardKind.h"

std::string SavedRewardValue::Write() const {
    const Json json = writeFields(*_type, _value, true);
    return json.isText() ? json.asText() : json.write();
}

bool SavedRewardValue::IsNegative() const {
    const Json json = writeFields(*_type, _value, true);
    return json.isNumber() && json.asReal() < 0;
}

static int enumNumber(const Type& enumeration, const std::string& text) {  // `text` is a name or a number
    int number = 0;
    const bool isNumber = ParseWhole(text, number);
    std::vector<std::string> names;
    for (const auto& [name, value] : enumeration.values) {
        if (isNumber ? value == number : name == text) return int(value);
        names.push_back(name);
    }
    throw Error("'{}' is none of the {}{}", text, enumeration.name, didYouMean(text, names));
}

// Accepts numbers as spreadsheets write them.
static Json parsed(const Type& type, const std::string& text) {
    int whole = 0;
    double real = 0;
    Json json;
    std::string error;
    switch (type.kind) {
        case Type::Kind::Text: return text;
        case Type::Kind::Enum: return enumNumber(type, text);
        case Type::Kind::Signed:
        case Type::Kind::Unsigned:
            if (!ParseWhole(text, whole)) throw Error("'{}' is no whole number", text);
            return whole;
        case Type::Kind::Real:
            if (!ParseReal(text, real) || !std::isfinite(real)) throw Error("'{}' is no number", text);
            return real;
        default: return Json::parse(text, json, error) ? json : Json(text);
    }
}

void SavedRewardValue::Read(const std::string& text) const {
    if (!FieldReader("a saved reward").read(*_type, _value, parsed(*_type, text)))
        throw Error("'{}' is no {}", text, _type->name);
}

SavedRewardValues ValuesOfFields(const Type& reward, void* values) {
    SavedRewardValues all;
    for (const Field& base : reward.bases) {
        for (const SavedRewardValue& value : ValuesOfFields(base.type(), static_cast<char*>(values) + base.offset))
            all.push_back(value);
    }
    for (const Field& field : reward.fields) {
        all.emplace_back(field.key.c_str(), field.type(), static_cast<char*>(values) + field.offset);
        all.back().MayBeMissing = true;
    }
    return all;
}

static SerializedRewardData written(const RewardKind& kind, const SavedRewardValues& values) {
    SerializedRewardData serialized{.RewardType = kind.Name()};
    for (const SavedRewardValue& value : values) serialized.RewardData[value.Key] = value.Write();
    return serialized;
}

static void read(const SavedRewardValues& values, const SerializedRewardData& serialized) {
    for (const SavedRewardValue& value : values) {
        const auto found = serialized.RewardData.find(value.Key);
        if (found != serialized.RewardData.end())
            value.Read(found->second);
        else if (!value.MayBeMissing)
            throw Error("it has no {}", value.Key);
    }
}

SerializedRewardData SerializeReward(const RewardData& reward) {
    const RewardKind& kind = RewardKind::Of(reward);
    if (!kind.IsGiven()) throw Error("A reward of the kind {} cannot be written down", kind.Name());
    return written(kind, kind.ValuesOf(const_cast<RewardData&>(reward)));
}

static const RewardKind* kindNamed(const std::string& text) {
    if (const RewardKind* kind = RewardKind::Find(text)) return kind;
    RewardTypes type{};
    SavedRewardValue("RewardType", type).Read(text);
    return RewardKind::Find(type);
}

std::shared_ptr<RewardData> DeserializeReward(const SerializedRewardData& serialized) {
    const RewardKind* kind = kindNamed(serialized.RewardType);
    if (!kind || !kind->IsGiven()) return nullptr;
    const std::shared_ptr<RewardData> reward = kind->Make();
    read(kind->ValuesOf(*reward), serialized);
    return reward;
}

std::optional<SerializedRewardData> SerializeNews(const RewardResults& step) {
    const RewardKind& kind = RewardKind::Of(*step.RewardGiven);
    if (kind.IsGiven()) return {};
    const SavedRewardValues news = kind.ValuesOfStep(const_cast<RewardResults&>(step));
    if (news.empty()) return {};
    return written(kind, news);
}

std::shared_ptr<RewardResults> DeserializeNews(const SerializedRewardData& serialized) {
    const RewardKind* kind = kindNamed(serialized.RewardType);
    if (!kind || kind->IsGiven()) return nullptr;
    const std::shared_ptr<RewardResults> step = kind->MakeStep();
    const SavedRewardValues news = kind->ValuesOfStep(*step);
    if (news.empty()) return nullptr;
    read(news, serialized);
    return step;
}
