#include "engine/sound/fields.h"

#include <algorithm>

#include "engine/log.h"

static const Json nothing{};

SoundFields::SoundFields(const Json& object, std::string_view file, std::string place)
    : _object(object), _file(file), _place(std::move(place)) {
    if (!object.isObject()) mistake(object, "an object in { } is expected");
}

SoundFields::~SoundFields() {
    for (const Json::Member& member : _object.members())
        if (std::find(_known.begin(), _known.end(), member.name) == _known.end())
            mistake(member.value, format("'{}' means nothing here{}", member.name, suggestion(member.name, _known)));
}

void SoundFields::mistake(const Json& at, std::string_view what) const {
    logError("{}:{}: {}: {}", _file, at.line(), _place, what);
}

const Json* SoundFields::find(std::string_view name) {
    _known.push_back(name);
    return _object.find(name);
}

const Json& SoundFields::value(std::string_view name) {
    const Json* found = find(name);
    return found ? *found : nothing;
}

float SoundFields::inRange(const Json& value, std::string_view name, float otherwise, float low, float high) const {
    if (!value.isNumber()) {
        mistake(value, format("'{}' must be a number", name));
        return otherwise;
    }
    const double number = value.asReal();
    if (number < low || number > high) mistake(value, format("'{}' must lie between {} and {}", name, low, high));
    return float(clamp<double>(number, low, high));
}

float SoundFields::number(std::string_view name, float otherwise, float low, float high) {
    const Json* found = find(name);
    return found ? inRange(*found, name, otherwise, low, high) : otherwise;
}

bool SoundFields::flag(std::string_view name, bool otherwise) {
    const Json* found = find(name);
    if (found && found->kind() != Json::Kind::Bool) mistake(*found, format("'{}' must be true or false", name));
    return found ? found->asBool(otherwise) : otherwise;
}

std::string SoundFields::text(std::string_view name, std::string_view otherwise) {
    const Json* found = find(name);
    if (found && !found->isText()) mistake(*found, format("'{}' must be a text", name));
    return found && found->isText() ? found->asText() : std::string(otherwise);
}

SoundCurve SoundFields::curve(std::string_view name, SoundCurve otherwise, float low, float high) {
    const Json* found = find(name);
    if (!found) return otherwise;
    if (!found->isList()) return {{{0, inRange(*found, name, low, low, high)}}};
    SoundCurve curve;
    for (const Json& point : found->items()) {
        const float x = float(point[0].asReal());
        if (point.size() != 2 || !point[0].isNumber() || (!curve.isEmpty() && x <= curve.points.back().x))
            mistake(point, format("'{}' must be points such as [[0, 1], [0.5, 2]], from left to right", name));
        else
            curve.points.push_back({x, inRange(point[1], name, low, low, high)});
    }
    return curve;
}

size_t SoundFields::choice(std::string_view name, const std::vector<std::string_view>& words, size_t otherwise) {
    const Json* found = find(name);
    if (!found) return otherwise;
    const auto word = std::find(words.begin(), words.end(), found->asText());
    if (word != words.end()) return size_t(word - words.begin());
    std::string all;
    for (std::string_view w : words)
        all += (all.empty() ? "" : ", ") + std::string(w);
    mistake(*found, format("'{}' must be one of: {}", name, all));
    return otherwise;
}

const std::vector<Json::Member>& SoundFields::members(std::string_view name) {
    const Json* found = find(name);
    if (found && !found->isObject()) mistake(*found, format("'{}' must be an object in {{ }}", name));
    return (found ? *found : nothing).members();
}

std::vector<const Json*> SoundFields::list(std::string_view name) {
    const Json* found = find(name);
    if (!found) return {};
    if (!found->isList()) return {found};
    std::vector<const Json*> items;
    for (const Json& item : found->items())
        items.push_back(&item);
    return items;
}

static size_t difference(std::string_view a, std::string_view b) {
    std::vector<size_t> row(b.size() + 1);
    for (size_t j = 0; j <= b.size(); ++j)
        row[j] = j;
    for (size_t i = 1; i <= a.size(); ++i) {
        size_t corner = row[0];
        row[0] = i;
        for (size_t j = 1; j <= b.size(); ++j) {
            const size_t changed = corner + (a[i - 1] != b[j - 1]);
            corner = row[j];
            row[j] = std::min({row[j] + 1, row[j - 1] + 1, changed});
        }
    }
    return row[b.size()];
}

std::string suggestion(std::string_view misspelt, const std::vector<std::string_view>& words) {
    size_t best = 3;  // more than two changed letters make another word
    std::string_view nearest;
    for (std::string_view word : words)
        if (const size_t d = difference(misspelt, word); d < best && d < word.size()) best = d, nearest = word;
    return nearest.empty() ? "" : format("; did you mean '{}'?", nearest);
}
