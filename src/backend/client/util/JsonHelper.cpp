#include "backend/client/util/JsonHelper.h"

#include <algorithm>

#include "backend/client/util/StringExtensions.h"
#include "core/text/LetterCase.h"
#include "engine/base/format.h"

namespace JsonHelper {

bool IsJTokenTrue(const Json& value) { return value.asBool() || EqualsIgnoringCase(value.asText(), "true"); }

bool BetterDeepEquals(const Json& a, const Json& b, std::string_view ignoreKey) {
    if (ignoreKey.empty() || !a.isObject() || !b.isObject()) return a == b;
    Json left = a, right = b;
    left.remove(ignoreKey);
    right.remove(ignoreKey);
    return left == right;
}

void ConvertJTokenStringToObject(Json& value, int minimumStringLength) {
    const std::string& text = value.asText();
    if (!text.starts_with('{') || !text.ends_with('}') || int(CharacterCount(text)) < minimumStringLength) return;
    Json object;
    std::string problem;
    if (Json::parse(text, object, problem)) value = std::move(object);
}

static Json shortened(const Json& value, int maxLength) {
    const size_t length = CharacterCount(value.asText());
    const std::string note = format("... Truncated(Length: {})", length);
    if (maxLength <= 0 || size_t(maxLength) + note.size() >= length) return value;
    return std::string(FirstCharacters(value.asText(), size_t(maxLength))) + note;
}

static Json change(const char* sign, Json value) {
    Json diff = Json::object();
    diff.set(sign, std::move(value));
    return diff;
}

static Json objectDiff(const Json& current, const Json& model, int maxLength) {
    constexpr int nestedMaxLength = 50;
    Json diff = Json::object();
    for (const auto& [name, value] : current.members()) {
        if (!model.find(name)) diff.set(name, change("+", shortened(value, maxLength)));
    }
    for (const auto& [name, value] : model.members()) {
        if (!current.find(name)) diff.set(name, change("-", shortened(value, maxLength)));
    }
    for (const auto& [name, value] : current.members()) {
        if (!model.find(name) || value == model[name]) continue;
        Json now = value, before = model[name];
        ConvertJTokenStringToObject(now, maxLength);
        ConvertJTokenStringToObject(before, maxLength);
        if (Json inner = FindDiff(now, before, nestedMaxLength); inner.size() > 0) diff.set(name, std::move(inner));
    }
    return diff;
}

static Json listDiff(const Json& current, const Json& model, int maxLength) {
    Json diff = Json::object();
    const auto addThoseMissing = [&](const char* sign, const std::vector<Json>& from, const std::vector<Json>& in) {
        Json missing = Json::list();
        for (auto item = from.begin(); item != from.end(); ++item) {
            if (std::ranges::find(in, *item) == in.end() && std::find(from.begin(), item, *item) == item)
                missing.add(shortened(*item, maxLength));
        }
        if (missing.size() > 0) diff.set(sign, std::move(missing));
    };
    addThoseMissing("+", current.items(), model.items());
    addThoseMissing("-", model.items(), current.items());
    return diff;
}

Json FindDiff(const Json& current, const Json& model, int maxStringLength) {
    if (current == model) return Json::object();
    if (current.isObject() && model.isObject()) return objectDiff(current, model, maxStringLength);
    if (current.isList() && model.isList()) return listDiff(current, model, maxStringLength);
    if (current.kind() != model.kind()) maxStringLength = 0;
    Json diff = change("+", shortened(current, maxStringLength));
    diff.set("-", shortened(model, maxStringLength));
    return diff;
}

static std::string form(const Json& value) {
    std::string text = value.write();
    std::ranges::replace(text, '"', '\'');
    return text;
}

static void compress(const Json& diff, const std::string& path, std::vector<std::string>& lines) {
    if (!diff.isObject())
        return lines.push_back(format("{}: + {}", path, diff.isText() ? diff.asText() : diff.write()));
    const Json *added = diff.find("+"), *removed = diff.find("-");
    if (added && removed && !removed->isList())
        return lines.push_back(format("{}: {} -> {}", path, form(*removed), form(*added)));
    if (removed) lines.push_back(format("{}: - {}", path, form(*removed)));
    if (added) lines.push_back(format("{}: + {}", path, form(*added)));
    if (added || removed) return;
    for (const auto& [name, inner] : diff.members()) compress(inner, path.empty() ? name : path + "." + name, lines);
}

std::vector<std::string> CompressDiff(const Json& diff) {
    std::vector<std::string> lines;
    compress(diff, "", lines);
    return lines;
}

}  // namespace JsonHelper
