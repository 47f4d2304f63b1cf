#include <cxxabi.h>

#include <algorithm>
#include <charconv>
#include <cstdlib>
#include <cstring>
#include <typeinfo>
#include <utility>

#include "engine/base/log.h"
#include "engine/base/utf8.h"
#include "engine/data/typed_pointer.h"

using Kind = Type::Kind;

static void writeInteger(void* value, unsigned size, long long number) { std::memcpy(value, &number, size); }

static bool fits(long long number, unsigned size, bool isSigned) {
    if (size == 8) return isSigned || number >= 0;
    const int bits = int(size) * 8 - isSigned;
    return number >= (isSigned ? -(1LL << bits) : 0) && number < (1LL << bits);
}

const Json FieldReader::nothing{};

std::string FieldReader::locationOf(const Json& json) const {
    std::string path;
    for (const Step& step : _where) {
        if (!step.name)
            path += format("[{}]", step.index);
        else
            path.append(path.empty() ? "" : ".").append(step.name);
    }
    const Json& from = json.line() ? json : *_reading;
    return format("{}:{}: {}{}", from.file() ? ContentFiles::nameOf(from.file()) : file, from.line(), path,
                  path.empty() ? "" : ": ");
}

void FieldReader::error(const Json& at, std::string_view text) {
    ++errors;
    logError("{}{}", locationOf(at), text);
}

void FieldReader::checkName(const Json& at, std::string_view what, std::string_view name,
                            const std::vector<std::string>& known) {
    if (std::ranges::count(known, name)) return;
    const std::string hint = didYouMean(name, known);
    if (hint.empty())
        logWarning("{}this version knows no {} '{}'", locationOf(at), what, name);
    else
        error(at, format("there is no {} '{}'{}", what, name, hint));
}

static std::string shown(const Json& json) {
    const std::string text = json.write();
    const std::string_view start = firstCharacters(text, 40);
    return std::string(start) + (start.size() < text.size() ? "…" : "");
}

// Returns whether `json` is a whole number that fits into an int64_t. For any other value, asInteger returns the
// fallback passed to it, so the two calls differ.
static bool isWhole(const Json& json) { return json.asInteger(0) == json.asInteger(1); }

// Converts text to JSON, for the keys of maps and the values given to setField.
static Json fromText(const Type& type, std::string_view text) {
    Json json;
    std::string error;
    const bool plain = type.kind == Kind::Text || type.kind == Kind::Custom ||
                       (type.kind == Kind::Enum && !text.empty() &&
                        !std::isdigit(static_cast<unsigned char>(text[0])) && text[0] != '-');
    if (plain || !Json::parse(text, json, error)) return Json(text);
    return json;
}

static void readWhole(const Type& type, void* value, const Json& json, FieldReader& reader) {
    const bool isSigned = type.kind == Kind::Signed;
    if (type.size == 8 && !isSigned && json.kind() == Json::Kind::Unsigned)
        *static_cast<uint64_t*>(value) = json.asUnsigned();
    else if (isWhole(json) && fits(json.asInteger(), type.size, isSigned))
        writeInteger(value, type.size, json.asInteger());
    else
        reader.error(json, format("expected a whole number{}, not {}", isSigned ? "" : " from 0", shown(json)));
}

static void readEnum(const Type& type, void* value, const Json& json, FieldReader& reader) {
    long long number = json.asInteger();
    if (json.isText() && !enumFrom(type, json.asText(), number)) {
        std::vector<std::string> names;
        for (const EnumName& each : type.values) names.push_back(each.name);
        reader.error(json,
                     format("{} has no value '{}'{}", type.name, json.asText(), didYouMean(json.asText(), names)));
    } else if (!json.isText() && (!isWhole(json) || !fits(number, type.size, true))) {
        reader.error(json, format("expected the name of a {}, not {}", type.name, shown(json)));
    } else {
        writeInteger(value, type.size, number);
    }
}

bool FieldReader::read(const Type& type, void* value, const Json& json) {
    const int before = errors;
    if (json.line()) _reading = &json;
    switch (type.kind) {
        case Kind::Bool:
            if (json.kind() == Json::Kind::Bool)
                *static_cast<bool*>(value) = json.asBool();
            else
                error(json, format("expected true or false, not {}", shown(json)));
            break;
        case Kind::Signed:
        case Kind::Unsigned: readWhole(type, value, json, *this); break;
        case Kind::Real:
            if (!json.isNumber())
                error(json, format("expected a number, not {}", shown(json)));
            else if (type.size == 4)
                *static_cast<float*>(value) = static_cast<float>(json.asReal());
            else
                *static_cast<double*>(value) = json.asReal();
            break;
        case Kind::Text:
            if (json.isText())
                *static_cast<std::string*>(value) = json.asText();
            else
                error(json, format("expected a text, not {}", shown(json)));
            break;
        case Kind::Enum: readEnum(type, value, json, *this); break;
        case Kind::Record: readFields(type, value, json); break;
        case Kind::Holder: readHolder(type, value, json); break;
        case Kind::List: readList(type, value, json); break;
        case Kind::Map: readMap(type, value, json); break;
        case Kind::Custom:
            if (!type.read(value, json, *this) && errors == before) {
                error(json, format("{} is no {}", shown(json), type.name));
            }
            break;
    }
    return errors == before;
}

void FieldReader::readList(const Type& type, void* list, const Json& json) {
    if (!json.isList()) return error(json, format("expected a list, not {}", shown(json)));
    // Clear the list first, so that the new elements start with their default values.
    if (type.resize) {
        type.resize(list, 0);
        type.resize(list, json.size());
    }
    const size_t count = std::min(json.size(), type.count(list));
    if (count < json.size()) error(json, format("expected {} elements, not {}", count, json.size()));
    for (size_t i = 0; i < count; ++i) {
        _where.push_back({nullptr, i});
        read(type.element(), type.at(list, i), json[i]);
        _where.pop_back();
    }
}

void FieldReader::readMap(const Type& type, void* map, const Json& json) {
    if (!json.isObject()) return error(json, format("expected an object, not {}", shown(json)));
    type.clear(map);
    for (const auto& [name, item] : json.members()) {
        struct Context {
            FieldReader& reader;
            const Type& key;
            const std::string& name;
            const Json& item;
        } context{*this, type.key(), name, item};
        _where.push_back({name.c_str()});
        const Json* reading = _reading;
        void* place = type.insert(map, &context, [](void* c, void* key) {
            auto& [reader, type, name, item] = *static_cast<Context*>(c);
            Json json = fromText(type, name);
            json.copyLocation(item);  // errors in the key are reported at the line of its value
            return reader.read(type, key, json);
        });
        _reading = reading;  // `_reading` may still point to the key's JSON, which was temporary
        if (place) read(type.element(), place, item);
        _where.pop_back();
    }
}

void FieldReader::readHolder(const Type& type, void* holder, const Json& json) {
    if (json.isNull()) {
        type.hold(holder, false);
    } else if (type.adopt) {
        LivingObject* object = makeContent(json, *this);
        if (!object || type.adopt(holder, object)) return;
        error(json, format("'{}' is no {}", json["type"].asText(), type.element().name));
        delete object;
    } else {
        readHeld(type, holder, json);
    }
}

// Reads the value in a holder, such as an optional. If the holder is empty, a new value is created first. The new value
// is removed again if it cannot be read, but a list, map or struct is kept if only parts of it are invalid.
void FieldReader::readHeld(const Type& type, void* holder, const Json& json) {
    const Type& element = type.element();
    void* held = type.held(holder);
    const bool isNew = !held;
    if (isNew) held = type.hold(holder, true);
    if (!held || read(element, held, json) || !isNew) return;
    const bool hasParts = element.kind == Kind::List
                              ? json.isList()
                              : json.isObject() && (element.kind == Kind::Record || element.kind == Kind::Map);
    if (!hasParts) type.hold(holder, false);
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
    const std::vector<Field>& fields = describedFields(record).fields;
    size_t next = 0;  // the field to try first, because files usually list the fields in order
    for (const auto& [name, json] : object.members()) {
        size_t offset = 0;
        const Field* field = nullptr;
        if (next < fields.size() && fields[next].key == name) {
            field = &fields[next++];
            offset = field->offset;
        } else {
            field = findField(record, name, offset);
        }
        if (field) {
            _where.push_back({field->name.c_str()});
            // Without `strict`, null is ignored, except by Holders and Custom types, which may accept it.
            const Type& type = field->type();
            if (!json.isNull() || strict || type.kind == Kind::Holder || type.kind == Kind::Custom) {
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

bool readFields(const Type& type, void* value, std::string_view text, JsonReadOptions options) {
    Json json;
    std::string error;
    if (!Json::parse(text, json, error)) {
        logError("{}: {}", options.file, error);
        return false;
    }
    return FieldReader(options.file, options.strict).read(type, value, json);
}

static std::string fullNameOf(const std::type_info& type) {
    char* name = abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr);
    const std::string text = name ? name : "";
    std::free(name);
    return text;
}

// Uses the compiler's RTTI to find the base classes, because not all classes are registered.
bool isOfClass(const std::type_info& type, std::string_view name) {
    if (fullNameOf(type) == name) return true;
    if (const auto* single = dynamic_cast<const abi::__si_class_type_info*>(&type))
        return isOfClass(*single->__base_type, name);
    const auto* several = dynamic_cast<const abi::__vmi_class_type_info*>(&type);
    for (unsigned i = 0; several && i < several->__base_count; ++i) {
        if (isOfClass(*several->__base_info[i].__base_type, name)) return true;
    }
    return false;
}

TypedPointer TypedPointer::of(LivingObject& object) {
    const ContentClass* content = ContentClass::find(fullNameOf(typeid(object)));
    return content ? TypedPointer{&content->type(), content->fields(&object)} : TypedPointer();
}

std::string TypedPointer::referencedClass() const {
    const std::string_view name = type->name;
    const size_t start = name.find('<') + 1;
    return std::string(name.substr(start, name.rfind('>') - start));
}

TypedPointer TypedPointer::held() const {
    if (!value || type->kind != Kind::Holder) return *this;
    void* inner = type->held(value);
    return inner && type->living ? of(*type->living(inner)) : TypedPointer{&type->element(), inner}.held();
}

TypedPointer TypedPointer::field(std::string_view name) const {
    size_t offset = 0;
    const Field* found = type->kind == Kind::Record ? findField(*type, name, offset) : nullptr;
    return found ? TypedPointer{&found->type(), static_cast<char*>(value) + offset} : TypedPointer();
}

TypedPointer TypedPointer::element(size_t index) const {
    if (type->kind != Kind::List || index >= type->count(value)) return {};
    return {&type->element(), type->at(value, index)};
}

TypedPointer TypedPointer::entry(std::string_view key) const {
    if (type->kind != Kind::Map) return {};
    std::pair<const Type&, std::string_view> context{type->key(), key};
    return {&type->element(), type->insert(value, &context, [](void* c, void* place) {
                const auto& [keyType, text] = *static_cast<decltype(context)*>(c);
                return FieldReader("a value set by name").read(keyType, place, fromText(keyType, text));
            })};
}

bool setField(const Type& type, void* value, std::string_view path, std::string_view text) {
    TypedPointer target = TypedPointer{&type, value}.held();
    while (target && !path.empty()) {
        const std::string_view step = path.substr(0, path.find('.'));
        path.remove_prefix(std::min(step.size() + 1, path.size()));
        size_t index = 0;
        const auto [end, problem] = std::from_chars(step.data(), step.data() + step.size(), index);
        const bool isIndex = problem == std::errc() && end == step.data() + step.size();
        target = (isIndex ? target.element(index) : target.field(step)).held();
    }
    return target &&
           FieldReader("a value set by name", false).read(*target.type, target.value, fromText(*target.type, text));
}
