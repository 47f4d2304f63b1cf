#include <charconv>

#include "engine/data/fields.h"
#include "engine/math/math.h"

static bool readNumbers(const Json& json, std::initializer_list<float*> places) {
    if (!json.isList() || json.size() != places.size()) return false;
    for (const Json& item : json.items()) {
        if (!item.isNumber()) return false;
    }
    size_t i = 0;
    for (float* place : places) *place = static_cast<float>(json[i++].asReal());
    return true;
}

static Json numbers(std::initializer_list<float> values) {
    Json list = Json::list();
    for (float value : values) list.add(value);
    return list;
}

void JsonConverter<Vec2>::write(const Vec2& v, Json& json) { json = numbers({v.x, v.y}); }
bool JsonConverter<Vec2>::read(Vec2& v, const Json& json, FieldReader&) { return readNumbers(json, {&v.x, &v.y}); }
void JsonConverter<Vec3>::write(const Vec3& v, Json& json) { json = numbers({v.x, v.y, v.z}); }
bool JsonConverter<Vec3>::read(Vec3& v, const Json& json, FieldReader&) {
    return readNumbers(json, {&v.x, &v.y, &v.z});
}
void JsonConverter<Quat>::write(const Quat& q, Json& json) { JsonConverter<Vec3>::write(q.euler(), json); }
bool JsonConverter<Quat>::read(Quat& q, const Json& json, FieldReader& reader) {
    Vec3 angles;
    if (!JsonConverter<Vec3>::read(angles, json, reader)) return false;
    q = Quat::fromEuler(angles);
    return true;
}

void JsonConverter<Color>::write(const Color& color, Json& json) {
    const auto byte = [](float share) { return int(clamp(share, 0.f, 1.f) * 255 + 0.5f); };
    const int alpha = byte(color.a);
    json = format("#{:02x}{:02x}{:02x}", byte(color.r), byte(color.g), byte(color.b)) +
           (alpha < 255 ? format("{:02x}", alpha) : "");
}
bool JsonConverter<Color>::read(Color& color, const Json& json, FieldReader&) {
    const std::string& text = json.asText();
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return false;
    unsigned value = 0;
    const auto [end, problem] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
    if (problem != std::errc() || end != text.data() + text.size()) return false;
    const bool hasAlpha = text.size() == 9;
    color = Color::hex(hasAlpha ? value >> 8 : value, hasAlpha ? (value & 255) / 255.f : 1);
    return true;
}
