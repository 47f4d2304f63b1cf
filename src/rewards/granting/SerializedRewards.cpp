#include "rewards/granting/SerializedRewards.h"

#include <cmath>

#include "core/save/data/SerializedRewardData.h"
#include "core/text/NumberText.h"
#include "engine/base/error.h"
#include "rewards/kinds/RewardKind.h"

std::string SavedRewardField::Write() const {
    const Json json = writeFields(*_type, _value, true);
    return json.isText() ? json.asText() : json.write();
}

bool SavedRewardField::IsNegative() const {
    const Json json = writeFields(*_type, _value, true);
    return json.isNumber() && json.asReal() < 0;
}

static int enumNumber(const Type& enumeration, const std::string& text) {  // `text` is the value's name or number
    int number = 0;
    const bool isNumber = ParseWhole(text, number);
    std::vector<std::string> names;
    for (const auto& [name, value] : enumeration.values) {
        if (isNumber ? value == number : name == text) return int(value);
        names.push_back(name);
    }
    throw Error("'{}' is none of the {}{}", text, enumeration.name, didYouMean(text, names));
}

// Converts the text to JSON of the given type. Real numbers may be in a spreadsheet format, such as "1,000.5".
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

void SavedRewardField::Read(const std::string& text) const {
    if (!FieldReader("a saved reward").read(*_type, _value, parsed(*_type, text)))
        throw Error("'{}' is no {}", text, _type->name);
}

SavedRewardFields ValuesOfFields(const Type& reward, void* values) {
    SavedRewardFields all;
    for (const Field& base : reward.bases) {
        for (const SavedRewardField& field : ValuesOfFields(base.type(), static_cast<char*>(values) + base.offset))
            all.push_back(field);
    }
    for (const Field& field : reward.fields) {
        all.emplace_back(field.key.c_str(), field.type(), static_cast<char*>(values) + field.offset);
        all.back().MayBeMissing = true;
    }
    return all;
}

static SerializedRewardData written(const RewardKind& kind, const SavedRewardFields& fields) {
    SerializedRewardData serialized{.RewardType = kind.Name()};
    for (const SavedRewardField& field : fields) serialized.RewardData[field.Key] = field.Write();
    return serialized;
}

static void read(const SavedRewardFields& fields, const SerializedRewardData& serialized) {
    for (const SavedRewardField& field : fields) {
        const auto found = serialized.RewardData.find(field.Key);
        if (found != serialized.RewardData.end())
            field.Read(found->second);
        else if (!field.MayBeMissing)
            throw Error("it has no {}", field.Key);
    }
}

SerializedRewardData SerializeReward(const RewardData& reward) {
    const RewardKind& kind = RewardKind::Of(reward);
    if (!kind.IsGrantable()) throw Error("A reward of the kind {} cannot be written down", kind.Name());
    return written(kind, kind.ValuesOf(const_cast<RewardData&>(reward)));
}

static const RewardKind* kindNamed(const std::string& text) {
    if (const RewardKind* kind = RewardKind::Find(text)) return kind;
    RewardTypes type{};
    SavedRewardField("RewardType", type).Read(text);
    return RewardKind::Find(type);
}

std::shared_ptr<RewardData> DeserializeReward(const SerializedRewardData& serialized) {
    const RewardKind* kind = kindNamed(serialized.RewardType);
    if (!kind || !kind->IsGrantable()) return nullptr;
    const std::shared_ptr<RewardData> reward = kind->Make();
    read(kind->ValuesOf(*reward), serialized);
    return reward;
}

std::optional<SerializedRewardData> SerializeNews(const RewardResults& step) {
    const RewardKind& kind = RewardKind::Of(*step.RewardGiven);
    if (kind.IsGrantable()) return {};
    const SavedRewardFields news = kind.ValuesOfStep(const_cast<RewardResults&>(step));
    if (news.empty()) return {};
    return written(kind, news);
}

std::shared_ptr<RewardResults> DeserializeNews(const SerializedRewardData& serialized) {
    const RewardKind* kind = kindNamed(serialized.RewardType);
    if (!kind || kind->IsGrantable()) return nullptr;
    const std::shared_ptr<RewardResults> step = kind->MakeStep();
    const SavedRewardFields news = kind->ValuesOfStep(*step);
    if (news.empty()) return nullptr;
    read(news, serialized);
    return step;
}
