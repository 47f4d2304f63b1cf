#include "core/config/ValueDefinition.h"

#include "core/text/NumberText.h"
#include "core/text/Trimmed.h"
#include "engine/math/math.h"

CONTENT(ValueDefinition, StatValueDefinitions)

double ValueLines::GetValues(int levelIndex) const {
    if (!MaxLevel()) return 0;
    return Values[clamp(levelIndex, 0, MaxLevel() - 1)];
}

void FieldForm<ValueLines>::write(const ValueLines& lines, Json& json) { json = toJson(lines.Values); }

bool FieldForm<ValueLines>::read(ValueLines& lines, const Json& json, FieldReader& reader) {
    std::vector<double> values;
    if (!json.isText()) {
        if (!reader.read(typeOf<std::vector<double>>(), &values, json)) return false;
        lines.Values = values;
        return true;
    }
    std::string_view text = Trimmed(json.asText());
    for (size_t end = 0; end != text.npos;) {
        end = text.find('\n');
        const std::string_view line = text.substr(0, end);
        if (!ParseReal(line, values.emplace_back())) {
            reader.error(json, format("'{}' in line {} is no number", line, values.size()));
            return false;
        }
        text.remove_prefix(end == text.npos ? text.size() : end + 1);
    }
    lines.Values = values;
    return true;
}
