#include "engine/data/type.h"

#include <algorithm>
#include <cstring>

#include "engine/data/fields.h"

static std::string_view trimmed(std::string_view text) {
    while (!text.empty() && std::isspace(static_cast<unsigned char>(text.front()))) text.remove_prefix(1);
    while (!text.empty() && std::isspace(static_cast<unsigned char>(text.back()))) text.remove_suffix(1);
    return text;
}

// Removes the next item from a comma-separated list and returns it. Commas inside brackets and quotes do not count.
static std::string_view takeItem(const char*& text) {
    const char* begin = text;
    int depth = 0;
    bool quoted = false;
    for (; *text && (*text != ',' || depth || quoted); ++text) {
        if (*text == '"' && (text == begin || text[-1] != '\\')) quoted = !quoted;
        if (quoted) continue;
        if (std::strchr("([{", *text)) ++depth;
        if (std::strchr(")]}", *text)) --depth;
    }
    const std::string_view item(begin, text - begin);
    if (*text) ++text;
    return trimmed(item);
}

std::string FieldVisitor::nextName() { return std::string(takeItem(_text)); }

void FieldVisitor::item(const char* key) {
    nextName();
    _key = key;
}

void FieldVisitor::add(const void* field, const Type& (*type)()) {
    std::string name = nextName();
    _type.fields.push_back({name, _key.empty() ? name : _key, size_t(static_cast<const char*>(field) - _object), type});
    _key.clear();
}

void FieldVisitor::addBase(const void* base, const Type& (*type)()) {
    _type.bases.push_back({nextName(), "", size_t(static_cast<const char*>(base) - _object), type});
}

void FieldVisitor::addAction(const Type& (*argument)(), void (*invoke)(LivingObject&, const Json&)) {
    const std::string name = nextName();  // "ACTION(UI_Close)"
    const size_t open = name.find('(') + 1;
    _type.actions.push_back({std::string(trimmed(name.substr(open, name.rfind(')') - open))), argument, invoke});
}

const Type& newType(void (*describe)(Type& type)) noexcept {
    Type* type = new Type;  // lives as long as the program runs
    describe(*type);
    return *type;
}

std::vector<EnumName> enumNames(const char* text) {
    std::vector<EnumName> names;
    text = std::strchr(text, ':') + 1;
    long long next = 0;
    while (*text) {
        const std::string_view item = takeItem(text);
        if (item.empty()) continue;
        const size_t equals = item.find('=');
        if (equals != item.npos) {
            // The value is a number, a shifted number, or the name of an earlier value.
            const std::string value(trimmed(item.substr(equals + 1)));
            const auto same = std::find_if(names.begin(), names.end(), [&](auto& each) { return each.name == value; });
            next = same != names.end() ? same->value : std::strtoll(value.c_str(), nullptr, 0);
            if (const size_t shift = value.find("<<"); shift != value.npos) next <<= std::stoi(value.substr(shift + 2));
        }
        names.push_back({std::string(trimmed(item.substr(0, equals))), next++});
    }
    return names;
}

std::string enumName(const Type& type, long long value) {
    for (const EnumName& each : type.values) {
        if (each.value == value) return each.name;
    }
    return std::to_string(value);
}

bool enumFrom(const Type& type, std::string_view name, long long& value) {
    for (const EnumName& each : type.values) {
        if (each.name != name) continue;
        value = each.value;
        return true;
    }
    const size_t bar = name.find(" | ");  // combined flags, such as "A | B"
    long long first, rest;
    if (bar == name.npos || !enumFrom(type, name.substr(0, bar), first) || !enumFrom(type, name.substr(bar + 3), rest))
        return false;
    value = first | rest;
    return true;
}

// Returns the Levenshtein distance between two names, ignoring case.
static size_t editDistance(std::string_view name, std::string_view other) {
    std::vector<size_t> row(other.size() + 1);
    for (size_t i = 0; i < row.size(); ++i) row[i] = i;
    for (size_t i = 0; i < name.size(); ++i) {
        size_t diagonal = row[0]++;
        for (size_t j = 0; j < other.size(); ++j) {
            const size_t change = diagonal + (std::tolower(name[i]) != std::tolower(other[j]));
            diagonal = row[j + 1];
            row[j + 1] = std::min({change, diagonal + 1, row[j] + 1});
        }
    }
    return row.back();
}

// Returns whether `whole` contains the letters of `name` in order, possibly with others in between: "MinClientVersion"
// contains "MinVersion".
static bool isShortFor(std::string_view name, std::string_view whole) {
    size_t found = 0;
    for (const char letter : whole) found += found < name.size() && letter == name[found];
    return found == name.size();
}

std::string didYouMean(std::string_view name, const std::vector<std::string>& names) {
    std::string_view best;
    size_t least = name.size() / 3 + 2;
    for (const std::string& other : names) {
        const size_t distance = editDistance(name, other);
        if (distance >= least) continue;
        least = distance;
        best = other;
    }
    if (best.empty() && name.size() > 3) {
        const auto whole = std::ranges::find_if(names, [&](const auto& other) { return isShortFor(name, other); });
        if (whole != names.end()) best = *whole;
    }
    return best.empty() ? "" : format("; did you mean '{}'?", best);
}
