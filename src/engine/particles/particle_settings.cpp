#include "engine/particles/particle_settings.h"

void JsonConverter<RandomRange>::write(const RandomRange& range, Json& json) {
    json = toJson(range.least);
    if (range.least != range.most) json = toJson(std::vector<float>{range.least, range.most});
}

bool JsonConverter<RandomRange>::read(RandomRange& range, const Json& json, FieldReader&) {
    const bool isOne = json.isNumber();
    if (!isOne && (json.size() != 2 || !json[0].isNumber() || !json[1].isNumber())) return false;
    range = {float((isOne ? json : json[0]).asReal()), float((isOne ? json : json[1]).asReal())};
    return true;
}
