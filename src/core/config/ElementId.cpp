#include "core/config/ElementId.h"

#include <random>

#include "core/config/IdentifiedAsset.h"
#include "core/text/NumberText.h"
#include "engine/base/error.h"

ElementId ElementId::GetRandom() {
    std::random_device random;
    ElementId id;
    while (!id.IsValid()) id = static_cast<int32_t>(random());
    return id;
}

std::string ElementId::ToString() const { return std::to_string(_id); }

ElementId ElementId::Parse(std::string_view text) {
    int32_t id;
    if (ParseWhole(text, id)) return id;
    throw Error("[ElementId] Unable to parse the supplied ID string '{}'. Was expecting a numerical string", text);
}

bool ElementId::fromJson(const Json& json) {
    if (json.isNull()) {
        _id = 0;
        return true;
    }
    if (json.isText()) {
        const std::string& text = json.asText();
        if (ParseWhole(text, _id)) return true;  // ids used as keys of a JSON object are strings
        const IdentifiedAsset* named =
            text.find('/') != std::string::npos ? Asset<IdentifiedAsset>(text).get() : nullptr;
        _id = named ? named->Id._id : 0;
        return named;
    }
    const int64_t id = json.asInteger(INT64_MAX);
    if (json.kind() != Json::Kind::Integer || id != int32_t(id)) return false;
    _id = static_cast<int32_t>(id);
    return true;
}
