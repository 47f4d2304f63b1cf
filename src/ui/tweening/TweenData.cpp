#include "ui/tweening/TweenData.h"

CONTENT(TweenPreset, tween)

void JsonConverter<TweenValue>::write(const TweenValue& value, Json& json) { JsonConverter<Vec3>::write(value, json); }

bool JsonConverter<TweenValue>::read(TweenValue& value, const Json& json, FieldReader& reader) {
    if (!json.isNumber()) return JsonConverter<Vec3>::read(value, json, reader);
    const auto number = float(json.asReal());
    value = {{number, number, number}};
    return true;
}

void JsonConverter<TweenData>::write(const TweenData& tween, Json& json) { json = toJson<TweenDataFields>(tween); }

bool JsonConverter<TweenData>::read(TweenData& tween, const Json& json, FieldReader& reader) {
    const std::string& preset = json["preset"].asText();
    std::string problem;  // ignored here; reading the field below reports it
    if (!preset.empty() && !ContentFiles::find(preset, ".json", problem).empty()) {
        if (const TweenPreset* shared = Asset<TweenPreset>(preset).get()) tween = shared->tween;
    }
    return reader.read(typeOf<TweenDataFields>(), static_cast<TweenDataFields*>(&tween), json);
}
