#include "engine/fields.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>
#include <limits>

#include "engine/content.h"
#include "engine/log.h"
#include "engine/math.h"

using Kind = Type::Kind;

// ---- descriptions from the macros' own text

static std::string_view trimmed(std::string_view text) {
    while (!text.empty() && std::isspace(static_cast<unsigned char>(text.front()))) text.remove_prefix(1);
    while (!text.empty() && std::isspace(static_cast<unsigned char>(text.back()))) text.remove_suffix(1);
    return text;
}

// Takes the next item off a comma-separated list; commas in brackets and texts do not count.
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

void FieldVisitor::addAction(const Type& (*argument)(), void (*invoke)(Living&, const Json&)) {
    const std::string name = nextName();  // "ACTION(UI_Close)"
    const size_t open = name.find('(') + 1;
    _type.actions.push_back({std::string(trimmed(name.substr(open, name.rfind(')') - open))), argument, invoke});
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
            // A number, a shifted one, or the name of an earlier value.
            const std::string value(trimmed(item.substr(equals + 1)));
            const auto same = std::find_if(names.begin(), names.end(), [&](auto& each) { return each.name == value; });
            char* end;
            next = same != names.end() ? same->value : std::strtoll(value.c_str(), &end, 0);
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
    return false;
}

std::string didYouMean(std::string_view name, const std::vector<std::string>& names) {
    std::string_view best;
    size_t least = name.size() / 3 + 2;
    std::vector<size_t> row;
    for (const std::string& other : names) {
        row.resize(other.size() + 1);
        for (size_t i = 0; i < row.size(); ++i) row[i] = i;
        for (size_t i = 0; i < name.size(); ++i) {
            size_t diagonal = row[0]++;
            for (size_t j = 0; j < other.size(); ++j) {
                const size_t change = diagonal + (std::tolower(name[i]) != std::tolower(other[j]));
                diagonal = row[j + 1];
                row[j + 1] = std::min({change, diagonal + 1, row[j] + 1});
            }
        }
        if (row.back() < least) {
            least = row.back();
            best = other;
        }
    }
    return best.empty() ? "" : format("; did you mean '{}'?", best);
}

// ---- plain values

static long long readInteger(const void* value, unsigned size, bool isSigned) {
    switch (size) {
        case 1: return isSigned ? *static_cast<const int8_t*>(value) : *static_cast<const uint8_t*>(value);
        case 2: return isSigned ? *static_cast<const int16_t*>(value) : *static_cast<const uint16_t*>(value);
        case 4: return isSigned ? *static_cast<const int32_t*>(value) : *static_cast<const uint32_t*>(value);
        default: return *static_cast<const int64_t*>(value);
    }
}

static void writeInteger(void* value, unsigned size, long long number) { std::memcpy(value, &number, size); }

static bool fits(long long number, unsigned size, bool isSigned) {
    if (size == 8) return isSigned || number >= 0;
    const int bits = int(size) * 8 - isSigned;
    return number >= (isSigned ? -(1LL << bits) : 0) && number < (1LL << bits);
}

// The shortest text that means the same float, so that 0.1f is saved as 0.1.
static double shortest(float number) {
    if (!std::isfinite(number)) return number;
    char text[32];
    const auto end = std::to_chars(text, text + sizeof text, number).ptr;
    double result = 0;
    std::from_chars(text, end, result);
    return result;
}

// ---- vectors and colours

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
    for (float value : values) list.add(shortest(value));
    return list;
}

void FieldForm<Vec2>::write(const Vec2& v, Json& json) { json = numbers({v.x, v.y}); }
bool FieldForm<Vec2>::read(Vec2& v, const Json& json, FieldReader&) { return readNumbers(json, {&v.x, &v.y}); }
void FieldForm<Vec3>::write(const Vec3& v, Json& json) { json = numbers({v.x, v.y, v.z}); }
bool FieldForm<Vec3>::read(Vec3& v, const Json& json, FieldReader&) { return readNumbers(json, {&v.x, &v.y, &v.z}); }
void FieldForm<Quat>::write(const Quat& q, Json& json) { FieldForm<Vec3>::write(q.euler(), json); }
bool FieldForm<Quat>::read(Quat& q, const Json& json, FieldReader& reader) {
    Vec3 angles;
    if (!FieldForm<Vec3>::read(angles, json, reader)) return false;
    q = Quat::fromEuler(angles);
    return true;
}

void FieldForm<Color>::write(const Color& color, Json& json) {
    const auto byte = [](float share) { return int(clamp(share, 0.f, 1.f) * 255 + 0.5f); };
    const int alpha = byte(color.a);
    json = format("#{:02x}{:02x}{:02x}", byte(color.r), byte(color.g), byte(color.b)) + (alpha < 255 ? format("{:02x}", alpha) : "");
}
bool FieldForm<Color>::read(Color& color, const Json& json, FieldReader&) {
    const std::string& text = json.asText();
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return false;
    unsigned value = 0;
    const auto [end, problem] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
    if (problem != std::errc() || end != text.data() + text.size()) return false;
    const bool hasAlpha = text.size() == 9;
    color = Color::hex(hasAlpha ? value >> 8 : value, hasAlpha ? (value & 255) / 255.f : 1);
    return true;
}

// ---- writing

static void write(const Type& type, const void* value, bool names, Json& json);

static Json& newMember(Json& object, std::string name) {
    return object.members().emplace_back(Json::Member{std::move(name), {}}).value;
}

static void writeRecord(const Type& record, const void* value, bool names, Json& json) {
    const Type& type = describedFields(record);
    const char* object = static_cast<const char*>(value);
    for (const Field& base : type.bases) writeRecord(base.type(), object + base.offset, names, json);
    for (const Field& field : type.fields) {
        write(field.type(), object + field.offset, names, newMember(json, names ? field.name : field.key));
    }
}

static void write(const Type& type, const void* value, bool names, Json& json) {
    switch (type.kind) {
        case Kind::Bool: json = *static_cast<const bool*>(value); break;
        case Kind::Signed: json = readInteger(value, type.size, true); break;
        case Kind::Unsigned:
            if (type.size == 8) json = *static_cast<const uint64_t*>(value);
            else json = readInteger(value, type.size, false);
            break;
        case Kind::Real:
            json = type.size == 4 ? shortest(*static_cast<const float*>(value)) : *static_cast<const double*>(value);
            break;
        case Kind::Text: json = *static_cast<const std::string*>(value); break;
        case Kind::Enum: {
            const long long number = readInteger(value, type.size, true);
            if (names) json = enumName(type, number);
            else json = number;
            break;
        }
        case Kind::Record:
            json = Json::object();
            writeRecord(type, value, names, json);
            break;
        case Kind::Holder:
            json = nullptr;
            if (const void* held = type.held(const_cast<void*>(value))) write(type.element(), held, names, json);
            break;
        case Kind::List:
            json = Json::list();
            json.items().reserve(type.count(value));
            for (size_t i = 0; i < type.count(value); ++i) {
                write(type.element(), type.at(const_cast<void*>(value), i), names, json.add(Json()));
            }
            break;
        case Kind::Map: {
            json = Json::object();
            struct Context {
                const Type& type;
                bool names;
                Json& json;
            } context{type, names, json};
            type.each(value, &context, [](void* c, const void* key, const void* item) {
                auto& [type, names, json] = *static_cast<Context*>(c);
                Json keyText;
                write(type.key(), key, true, keyText);
                write(type.element(), item, names, newMember(json, keyText.isText() ? keyText.asText() : keyText.write()));
            });
            break;
        }
        case Kind::Own: type.write(value, json); break;
    }
}

Json writeFields(const Type& type, const void* value, bool names) {
    Json json;
    write(type, value, names, json);
    return json;
}

// ---- reading

const Json FieldReader::nothing{};

void FieldReader::error(const Json& at, std::string_view text) {
    std::string place;
    for (const char* step : _where) {
        if (!place.empty() && *step != '[') place += '.';
        place += step;
    }
    ++errors;
    const Json& from = at.line() ? at : *_reading;  // a map's key has no line of its own
    logError("{}:{}: {}{}{}", from.file() ? ContentFiles::nameOf(from.file()) : file, from.line(), place, place.empty() ? "" : ": ", text);
}

static std::string shown(const Json& json) {
    std::string text = json.write();
    if (text.size() > 40) text = text.substr(0, 40) + "…";
    return text;
}

// A key of a map or the value of a path, which are always written as texts.
static Json fromText(const Type& type, std::string_view text) {
    Json json;
    std::string error;
    const bool plain = type.kind == Kind::Text || type.kind == Kind::Own ||
                       (type.kind == Kind::Enum && !text.empty() && !std::isdigit(static_cast<unsigned char>(text[0])) && text[0] != '-');
    if (plain || !Json::parse(text, json, error)) return Json(text);
    return json;
}

bool FieldReader::read(const Type& type, void* value, const Json& json) {
    const int before = errors;
    if (json.line()) _reading = &json;
    switch (type.kind) {
        case Kind::Bool:
            if (json.kind() == Json::Kind::Bool) *static_cast<bool*>(value) = json.asBool();
            else error(json, format("expected true or false, not {}", shown(json)));
            break;
        case Kind::Signed:
        case Kind::Unsigned: {
            const bool isSigned = type.kind == Kind::Signed;
            if (type.size == 8 && !isSigned && json.kind() == Json::Kind::Unsigned) {
                *static_cast<uint64_t*>(value) = json.asUnsigned();
                break;
            }
            const double real = json.asReal(0.5);
            if (!json.isNumber() || json.kind() == Json::Kind::Unsigned || real != std::floor(real) || std::abs(real) > 9.3e18 ||
                !fits(json.asInteger(), type.size, isSigned)) {
                error(json, format("expected a whole number{}, not {}", isSigned ? "" : " from 0", shown(json)));
                break;
            }
            writeInteger(value, type.size, json.asInteger());
            break;
        }
        case Kind::Real:
            if (!json.isNumber()) error(json, format("expected a number, not {}", shown(json)));
            else if (type.size == 4) *static_cast<float*>(value) = static_cast<float>(json.asReal());
            else *static_cast<double*>(value) = json.asReal();
            break;
        case Kind::Text:
            if (json.isText()) *static_cast<std::string*>(value) = json.asText();
            else error(json, format("expected a text, not {}", shown(json)));
            break;
        case Kind::Enum: {
            long long number = json.asInteger();
            if (json.isText() && !enumFrom(type, json.asText(), number)) {
                std::vector<std::string> names;
                for (const EnumName& each : type.values) names.push_back(each.name);
                error(json, format("{} has no value '{}'{}", type.name, json.asText(), didYouMean(json.asText(), names)));
            } else if (!json.isText() && (!json.isNumber() || !fits(number, type.size, true))) {
                error(json, format("expected the name of a {}, not {}", type.name, shown(json)));
            } else {
                writeInteger(value, type.size, number);
            }
            break;
        }
        case Kind::Record: readFields(type, value, json); break;
        case Kind::Holder:
            if (json.isNull()) {
                type.hold(value, false);
            } else if (type.adopt) {
                if (Living* object = makeContent(json, *this); object && !type.adopt(value, object)) {
                    error(json, format("'{}' is no {}", json["type"].asText(), type.element().name));
                    delete object;
                }
            } else if (void* held = type.hold(value, true)) {
                read(type.element(), held, json);
            }
            break;
        case Kind::List: {
            if (!json.isList()) {
                error(json, format("expected a list, not {}", shown(json)));
                break;
            }
            // All elements exist before the first is filled: growing moves what refers into them.
            if (type.resize) {
                type.resize(value, 0);
                type.resize(value, json.size());
            }
            const size_t count = std::min(json.size(), type.count(value));
            if (count < json.size()) error(json, format("expected {} elements, not {}", count, json.size()));
            for (size_t i = 0; i < count; ++i) {
                char index[24];
                std::snprintf(index, sizeof index, "[%zu]", i);
                _where.push_back(index);
                read(type.element(), type.at(value, i), json[i]);
                _where.pop_back();
            }
            break;
        }
        case Kind::Map:
            if (!json.isObject()) {
                error(json, format("expected an object, not {}", shown(json)));
                break;
            }
            type.clear(value);
            for (const auto& [name, item] : json.members()) {
                struct Context {
                    FieldReader& reader;
                    const Type& key;
                    const std::string& name;
                } context{*this, type.key(), name};
                _where.push_back(name.c_str());
                void* place = type.insert(value, &context, [](void* c, void* key) {
                    auto& [reader, type, name] = *static_cast<Context*>(c);
                    return reader.read(type, key, fromText(type, name));
                });
                if (place) read(type.element(), place, item);
                _where.pop_back();
            }
            break;
        case Kind::Own:
            if (!type.read(value, json, *this) && errors == before) {
                error(json, format("{} is no {}", shown(json), type.name));
            }
            break;
    }
    return errors == before;
}

static const Field* findField(const Type& record, std::string_view name, size_t& offset) {
    const Type& type = describedFields(record);
    for (const Field& field : type.fields) {
        if (field.key != name && field.name != name) continue;
        offset += field.offset;
        return &field;
    }
    for (const Field& base : type.bases) {
        size_t inBase = offset + base.offset;
        if (const Field* field = findField(base.type(), name, inBase)) {
            offset = inBase;
            return field;
        }
    }
    return nullptr;
}

static void listNames(const Type& record, std::vector<std::string>& names) {
    const Type& type = describedFields(record);
    for (const Field& field : type.fields) names.push_back(field.key);
    for (const Field& base : type.bases) listNames(base.type(), names);
}

bool FieldReader::readFields(const Type& record, void* value, const Json& object) {
    if (!object.isObject()) {
        error(object, format("expected the fields of a {}, not {}", record.name, shown(object)));
        return false;
    }
    const int before = errors;
    for (const auto& [name, json] : object.members()) {
        size_t offset = 0;
        const Field* field = findField(record, name, offset);
        if (field) {
            _where.push_back(field->name.c_str());
            // In a save a null where none fits means that there was nothing: the default stays.
            const Type& type = field->type();
            if (!json.isNull() || strict || type.kind == Kind::Holder || type.kind == Kind::Own) {
                read(type, static_cast<char*>(value) + offset, json);
            }
            _where.pop_back();
        } else if (strict && name != "type") {
            std::vector<std::string> names;
            listNames(record, names);
            error(json, format("{} has no field '{}'{}", record.name, name, didYouMean(name, names)));
        }
    }
    return errors == before;
}

bool readFields(const Type& type, void* value, std::string_view text, JsonSource source) {
    Json json;
    std::string error;
    if (!Json::parse(text, json, error)) {
        logError("{}: {}", source.file, error);
        return false;
    }
    return FieldReader(source.file, source.strict).read(type, value, json);
}

bool setField(const Type& type, void* value, std::string_view path, std::string_view text) {
    if (type.kind == Kind::Holder) {
        void* held = type.held(value);
        return held && setField(type.element(), held, path, text);
    }
    if (path.empty()) return FieldReader("a value set by name", false).read(type, value, fromText(type, text));
    const size_t dot = path.find('.');
    const std::string_view step = path.substr(0, dot);
    const std::string_view rest = dot == path.npos ? "" : path.substr(dot + 1);
    if (type.kind == Kind::Record) {
        size_t offset = 0;
        const Field* field = findField(type, step, offset);
        return field && setField(field->type(), static_cast<char*>(value) + offset, rest, text);
    }
    if (type.kind == Kind::List) {
        size_t index = 0;
        const auto [end, problem] = std::from_chars(step.data(), step.data() + step.size(), index);
        if (problem != std::errc() || end != step.data() + step.size() || index >= type.count(value)) return false;
        return setField(type.element(), type.at(value, index), rest, text);
    }
    return false;
}
