#include "core/config/SerializedType.h"

void JsonConverter<SerializedType>::write(const SerializedType& type, Json& json) {
    json = type ? Json(type.Type->name) : Json();
}

bool JsonConverter<SerializedType>::read(SerializedType& type, const Json& json, FieldReader& reader) {
    const std::string& name = json.asText();
    type.Type = ContentClass::find(name);
    if (type || json.isNull() || (json.isText() && name.empty())) return true;
    reader.error(json, format("there is no class '{}'{}", name, didYouMean(name, ContentClass::names())));
    return false;
}
