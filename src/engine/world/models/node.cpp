#include "engine/world/models/node.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/data/fields.h"
#include "engine/world/models/mistake_log.h"

const Json* ModelVariables::find(std::string_view name) const {
    for (const Json::Member& member : _values)
        if (member.name == name) return &member.value;
    return nullptr;
}

void ModelVariables::set(std::string_view name, const Json& value) {
    for (Json::Member& member : _values) {
        if (member.name != name) continue;
        member.value = value;
        return;
    }
    _values.push_back({std::string(name), value});
}

Json ModelVariables::fill(const Json& value) const {
    if (value.isList()) {
        Json filled = value;
        for (Json& item : filled.items()) {
            if (!item.isText()) continue;
            item = fill(item);
            if (item.isList()) item = {};  // a variable inside a list cannot be a list: lists could grow exponentially
        }
        return filled;
    }
    const std::string& text = value.asText();
    const size_t mark = text.find('$');
    if (mark == std::string::npos) return value;
    const Json* found = find(std::string_view(text).substr(mark + 1));
    if (!found || mark == 0) return found ? *found : Json();
    return text.substr(0, mark) + found->asText();
}

bool readModelColor(std::string_view text, Color& color) {
    if (text.size() > 200) return false;
    if (text.starts_with('*')) {
        float f = 0;
        const auto [end, problem] = std::from_chars(text.data() + 1, text.data() + text.size(), f);
        text.remove_prefix(size_t(end - text.data()));
        if (problem != std::errc() || !text.starts_with(' ') || !(f >= 0 && f <= 4)) return false;
        if (!readModelColor(text.substr(1), color)) return false;
        const auto change = [f](float c) {
            return f > 1 ? std::min(1.f, c + (f - 1) * (1 - c)) : std::pow(c, 1.9f - 0.9f * f) * (0.2f + 0.8f * f);
        };
        color = {change(color.r), change(color.g), change(color.b), color.a};
        return true;
    }
    FieldReader reader("");
    return JsonConverter<Color>::read(color, Json(text), reader);
}

NodeReader::NodeReader(const Json& node, const ModelVariables& variables, MistakeLog& mistakes)
    : _node(node), _variables(variables), _mistakes(mistakes) {
    if (!node.isObject()) mistake(node, "an object is expected");
}

NodeReader::~NodeReader() {
    const auto& members = _node.members();
    for (size_t i = 0; i < members.size() && i < 64; ++i)
        if (!(_asked >> i & 1)) mistake(members[i].value, format("'{}' has no meaning here", members[i].name));
}

void NodeReader::mistake(const Json& where, std::string_view text) const {
    _mistakes.add(where.line() ? where : _node, text);
}

const Json& NodeReader::member(std::string_view name) {
    static const Json none{};
    const auto& members = _node.members();
    for (size_t i = 0; i < members.size(); ++i) {
        if (members[i].name != name) continue;
        if (i < 64) _asked |= 1ull << i;
        return members[i].value;
    }
    return none;
}

Json NodeReader::value(std::string_view name, std::string_view wanted, bool (*fits)(const Json&)) {
    const Json& written = member(name);
    if (written.isNull()) return {};
    Json value = _variables.fill(written);
    if (fits(value)) return value;
    if (value.isNull())
        mistake(written, format("'{}': there is no variable {}", name, written.asText()));
    else
        mistake(written, format("'{}' must be {}, not {}", name, wanted, value.write()));
    return {};
}

static bool isNumber(const Json& value) { return value.isNumber() && std::abs(value.asReal()) <= 1e4; }

static bool isNumbers(const Json& value) {
    return value.isList() && std::all_of(value.items().begin(), value.items().end(), isNumber);
}

static bool isPoint(const Json& value) { return isNumbers(value) && (value.size() == 2 || value.size() == 3); }

static Vec3 pointOf(const Json& value) {
    return {float(value[0].asReal()), float(value[1].asReal()), float(value[2].asReal())};
}

float NodeReader::number(std::string_view name, float otherwise) {
    return float(value(name, "a number of reasonable size", isNumber).asReal(otherwise));
}

int NodeReader::count(std::string_view name, int otherwise, int most) {
    const float wanted = number(name, float(otherwise));
    if (wanted >= 0 && wanted <= float(most)) return int(wanted);
    mistake(member(name), format("'{}' must be from 0 to {}, not {}", name, most, wanted));
    return clamp(int(wanted), 0, most);
}

bool NodeReader::flag(std::string_view name, bool otherwise) {
    return value(name, "true or false", [](const Json& v) { return v.kind() == Json::Kind::Bool; }).asBool(otherwise);
}

std::string NodeReader::text(std::string_view name, std::string_view otherwise) {
    Json found = value(name, "a text", [](const Json& v) { return v.isText(); });
    return found.isText() ? found.asText() : std::string(otherwise);
}

Color NodeReader::color(std::string_view name, Color otherwise) {
    Json found = value(name, "a colour like \"#ffb52e\" or \"*0.9 #ffb52e\"", [](const Json& v) {
        Color color;
        return readModelColor(v.asText(), color);
    });
    readModelColor(found.asText(), otherwise);
    return otherwise;
}

Vec3 NodeReader::vector(std::string_view name, Vec3 otherwise) {
    Json found = value(name, "three numbers", [](const Json& v) { return isNumbers(v) && v.size() == 3; });
    return found.isList() ? pointOf(found) : otherwise;
}

Vec3 NodeReader::scale(std::string_view name) {
    const Json& written = member(name);
    if (written.isNull()) return {1, 1, 1};
    if (written.isList()) return vector(name, {1, 1, 1});
    const float all = number(name, 1);
    return {all, all, all};
}

std::vector<float> NodeReader::numbers(std::string_view name) {
    std::vector<float> result;
    Json found = value(name, "a list of numbers", isNumbers);
    for (const Json& item : found.items()) result.push_back(float(item.asReal()));
    return result;
}

std::vector<Vec3> NodeReader::points(std::string_view name) {
    std::vector<Vec3> result;
    Json found = value(name, "a list of points", [](const Json& v) {
        return v.isList() && v.size() >= 2 && v.size() <= 200 &&
               std::all_of(v.items().begin(), v.items().end(), isPoint);
    });
    for (const Json& item : found.items()) result.push_back(pointOf(item));
    return result;
}
