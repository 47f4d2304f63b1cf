#include "engine/data/fields.h"

using Kind = Type::Kind;

static long long readInteger(const void* value, unsigned size, bool isSigned) {
    switch (size) {
        case 1: return isSigned ? *static_cast<const int8_t*>(value) : *static_cast<const uint8_t*>(value);
        case 2: return isSigned ? *static_cast<const int16_t*>(value) : *static_cast<const uint16_t*>(value);
        case 4:
            if (isSigned) return *static_cast<const int32_t*>(value);  // `?:` would make both values unsigned
            return *static_cast<const uint32_t*>(value);
        default: return *static_cast<const int64_t*>(value);
    }
}

static void write(const Type& type, const void* value, bool names, Json& json);

static Json& newMember(Json& object, std::string name) {
    return object.members().emplace_back(Json::Member{std::move(name), {}}).value;
}

static void writeRecord(const Type& record, const void* value, bool names, Json& json) {
    const Type& type = describedFields(record);
    const char* object = static_cast<const char*>(value);
    json.members().reserve(json.size() + type.fields.size());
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
            if (type.size == 8)
                json = *static_cast<const uint64_t*>(value);
            else
                json = readInteger(value, type.size, false);
            break;
        case Kind::Real:
            if (type.size == 4)
                json = *static_cast<const float*>(value);
            else
                json = *static_cast<const double*>(value);
            break;
        case Kind::Text: json = *static_cast<const std::string*>(value); break;
        case Kind::Enum: {
            const long long number = readInteger(value, type.size, true);
            if (names)
                json = enumName(type, number);
            else
                json = number;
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
                write(type.element(), item, names,
                      newMember(json, keyText.isText() ? keyText.asText() : keyText.write()));
            });
            break;
        }
        case Kind::Custom: type.write(value, json); break;
    }
}

Json writeFields(const Type& type, const void* value, bool names) {
    Json json;
    write(type, value, names, json);
    return json;
}
