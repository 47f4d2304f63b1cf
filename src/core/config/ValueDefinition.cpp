#include "core/config/ValueDefinition.h"

#include "core/text/NumberText.h"
#include "core/text/Trimmed.h"
#include "engine/math/math.h"

CONTENT(ValueDefinition, StatValueDefinitions)

double ValuesPerLevel::GetValues(int levelIndex) const {
    if (!MaxLevel()) return 0;
    return Values[clamp(levelIndex, 0, MaxLevel() - 1)];
}

void JsonConverter<ValuesPerLevel>::write(const ValuesPerLevel& perLevel, Json& json) {
    json = toJson(perLevel.Values);
}

bool JsonConverter<ValuesPerLevel>::read(ValuesPerLevel& perLevel, const Json& json, FieldReader& reader) {
    std::vector<double> values;
    if (!json.isText()) {
        if (!reader.read(typeOf<std::vector<double>>(), &values, json)) return false;
        perLevel.Values = values;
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
    perLevel.Values = values;
    return true;
}
