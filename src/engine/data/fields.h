#pragma once
#include "engine/data/type.h"

// FIELDS and ENUM describe structs and enums, so that they can be serialised to JSON and back:
//
//     struct WorkerData {
//         int Id = 0;
//         std::optional<GridVector> TargetPos;
//         FIELDS("I", Id, "T", TargetPos)     // a JSON key before a field; the default key is the field's name
//     };
//     struct PetData : WorkerData { bool IsActive = false; FIELDS(BASE(WorkerData), "PA", IsActive) };
//     ENUM(CurrencyTypes, Gold, Gem, Elixir = 5)
//
// Fields can be numbers, bools, strings, enums, structs, vectors, arrays, maps, optionals, owning pointers and types
// with a JsonConverter.

#define FIELDS(...)                                             \
    template <class Visitor>                                    \
    void describeFields(Visitor& visitor) {                     \
        visitor.visit(#__VA_ARGS__ __VA_OPT__(, ) __VA_ARGS__); \
    }
#define BASE(Type) BaseFields<Type>(*this)
#define ENUM(Name, ...)              \
    enum class Name { __VA_ARGS__ }; \
    [[maybe_unused]] inline constexpr const char* enumText(Name) { return #Name ": " #__VA_ARGS__; }

struct JsonReadOptions {
    std::string_view file;
    bool strict = true;  // whether unknown fields and unexpected nulls are errors
};

template <class T>
Json toJson(const T& value);
// Reads a value from JSON and logs any errors. Returns false if the text is not valid JSON, or if parts of it were
// invalid and only the rest was read.
template <class T>
bool fromJson(T& value, std::string_view text, JsonReadOptions options);
template <class T, class J>
    requires std::is_same_v<J, Json>
bool fromJson(T& value, const J& json, JsonReadOptions options);
// Returns the value as indented JSON for people to read, with the names of fields and enum values from the code.
template <class T>
std::string dump(const T& value);
// Sets the field at a path like "WorkforceData.WorkerDataList.2.LevelIndex" to a value given as text. Returns false if
// there is no such field or the text is not valid for it.
template <class T>
bool setField(T& value, std::string_view path, std::string_view text);

// Returns the name of an enum value, or its number if it has no name.
template <class E>
std::string enumName(E value);
template <class E>
bool enumFrom(std::string_view name, E& value);

#define JSON_CONVERTER(Type)                                           \
    template <>                                                        \
    struct JsonConverter<Type> {                                       \
        static void write(const Type& value, Json& json);              \
        static bool read(Type& value, const Json& json, FieldReader&); \
    };

// Vectors are written as lists, rotations as three angles, colours as "#rrggbb" or "#rrggbbaa".
JSON_CONVERTER(struct Vec2)
JSON_CONVERTER(struct Vec3)
JSON_CONVERTER(struct Quat)
JSON_CONVERTER(struct Color)

// A field of type Json stores the JSON as it is, for its owner to read later.
template <>
struct JsonConverter<Json> {
    static void write(const Json& value, Json& json) { json = value; }
    static bool read(Json& value, const Json& json, FieldReader&) {
        value = json;
        return true;
    }
};

// The rest of this file implements the functions above, and creates the descriptions of types; see Type.

template <class T>
struct BaseFields {
    explicit BaseFields(T& base) : base(base) {}
    T& base;
};

template <auto Function>
struct ActionTag {};

// Adds the fields of a class to its Type. Their names are parsed from the text of the macro's arguments, and their
// offsets are measured on an object.
class FieldVisitor {
public:
    FieldVisitor(Type& type, const void* object) : _type(type), _object(static_cast<const char*>(object)) {}

    template <class... Items>
    void visit(const char* text, Items&&... items) {
        _text = text;
        (item(items), ...);
    }
    void visit(const char*) {}

protected:
    void item(const char* key);
    template <class T>
    void item(T& field) {
        add(&field, &typeOf<T>);
    }
    template <class T>
    void item(BaseFields<T>& base) {
        addBase(&base.base, &typeOf<T>);
    }
    template <auto Function>
    void item(ActionTag<Function>&) {
        addAction(Function, [](LivingObject& object, const Json& argument) { call(Function, object, argument); });
    }
    template <class C>
    void addAction(void (C::*)(), void (*invoke)(LivingObject&, const Json&)) {
        addAction(nullptr, invoke);
    }
    template <class C, class Argument>
    void addAction(void (C::*)(Argument), void (*invoke)(LivingObject&, const Json&)) {
        addAction(&typeOf<std::remove_cvref_t<Argument>>, invoke);
    }
    void addAction(const Type& (*argument)(), void (*invoke)(LivingObject&, const Json&));
    template <class C>
    static void call(void (C::*function)(), LivingObject& object, const Json&) {
        (static_cast<C&>(object).*function)();
    }
    template <class C, class Argument>
    static void call(void (C::*function)(Argument), LivingObject& object, const Json& argument) {
        std::remove_cvref_t<Argument> value{};
        FieldReader("an action").read(typeOf<std::remove_cvref_t<Argument>>(), &value, argument);
        (static_cast<C&>(object).*function)(value);
    }
    std::string nextName();
    void add(const void* field, const Type& (*type)());
    void addBase(const void* base, const Type& (*type)());

    Type& _type;
    const char* _object;
    const char* _text = "";
    std::string _key;
};

std::vector<EnumName> enumNames(const char* text);

Json writeFields(const Type& type, const void* value, bool names);
bool readFields(const Type& type, void* value, std::string_view text, JsonReadOptions options);
bool setField(const Type& type, void* value, std::string_view path, std::string_view text);
std::string enumName(const Type& type, long long value);
bool enumFrom(const Type& type, std::string_view name, long long& value);

template <class T>
concept HasFields = requires(T& value, FieldVisitor& visitor) { value.describeFields(visitor); };
template <class T>
concept HasConverter = requires(const T& value, Json& json) { JsonConverter<T>::write(value, json); };

template <class T>
constexpr bool isReference = false;
template <class T>
constexpr bool isReference<Ref<T>> = true;

template <class T>
void describeType(Type& type) {
    type.size = sizeof(T);
    type.name = typeName<T>();
    using Kind = Type::Kind;
    if constexpr (std::is_same_v<T, bool>) {
        type.kind = Kind::Bool;
    } else if constexpr (std::is_enum_v<T>) {
        type.kind = Kind::Enum;
        if constexpr (requires { enumText(T{}); }) type.values = enumNames(enumText(T{}));
    } else if constexpr (std::is_integral_v<T>) {
        type.kind = std::is_signed_v<T> ? Kind::Signed : Kind::Unsigned;
    } else if constexpr (std::is_floating_point_v<T>) {
        type.kind = Kind::Real;
    } else if constexpr (std::is_same_v<T, std::string>) {
        type.kind = Kind::Text;
    } else if constexpr (HasConverter<T>) {
        type.write = [](const void* value, Json& json) {
            JsonConverter<T>::write(*static_cast<const T*>(value), json);
        };
        type.read = [](void* value, const Json& json, FieldReader& reader) {
            return JsonConverter<T>::read(*static_cast<T*>(value), json, reader);
        };
    } else if constexpr (requires(T& v, const Json& json) { v.fromJson(json); }) {
        type.write = [](const void* value, Json& json) { json = static_cast<const T*>(value)->toJson(); };
        type.read = [](void* value, const Json& json, FieldReader&) {
            return bool(static_cast<T*>(value)->fromJson(json));
        };
    } else if constexpr (HasFields<T>) {
        type.kind = Kind::Record;
        alignas(T) static char place[sizeof(T)];  // never read; only used to measure the offsets of the fields
        FieldVisitor visitor(type, place);
        reinterpret_cast<T*>(place)->describeFields(visitor);
    } else if constexpr (requires(T& v) {
                             typename T::mapped_type;
                             v.clear();
                         }) {
        using Key = std::remove_const_t<typename T::key_type>;
        type.kind = Kind::Map;
        type.key = &typeOf<Key>;
        type.element = &typeOf<typename T::mapped_type>;
        type.clear = [](void* map) { static_cast<T*>(map)->clear(); };
        type.each = [](const void* map, void* context, void (*visit)(void*, const void*, const void*)) {
            for (auto& [key, value] : *static_cast<const T*>(map)) visit(context, &key, &value);
        };
        type.insert = [](void* map, void* context, bool (*fillKey)(void*, void*)) -> void* {
            Key key{};
            return fillKey(context, &key) ? &(*static_cast<T*>(map))[key] : nullptr;
        };
    } else if constexpr (requires(T& v) {
                             v.data();
                             v.size();
                         }) {
        static_assert(
            requires(T& v) {
                v.data();
                *v.data();
            }, "std::vector<bool> cannot be described");
        type.kind = Kind::List;
        type.element = &typeOf<typename T::value_type>;
        type.count = [](const void* list) { return size_t(static_cast<const T*>(list)->size()); };
        type.at = [](void* list, size_t index) -> void* { return static_cast<T*>(list)->data() + index; };
        if constexpr (requires(T& v) { v.resize(1); }) {
            type.resize = [](void* list, size_t count) { static_cast<T*>(list)->resize(count); };
        }
    } else if constexpr (std::is_array_v<T>) {
        type.kind = Kind::List;
        type.element = &typeOf<std::remove_extent_t<T>>;
        type.count = [](const void*) { return std::extent_v<T>; };
        type.at = [](void* list, size_t index) -> void* { return &(*static_cast<T*>(list))[index]; };
    } else if constexpr (requires(T& v) {
                             typename T::element_type;
                             v.reset();
                         }) {  // unique_ptr, shared_ptr
        using E = typename T::element_type;
        type.kind = Kind::Holder;
        type.element = &typeOf<E>;
        type.held = [](void* holder) -> void* {
            return const_cast<std::remove_const_t<E>*>(static_cast<T*>(holder)->get());
        };
        type.hold = [](void* holder, bool something) -> void* {
            auto& pointer = *static_cast<T*>(holder);
            pointer.reset();
            if constexpr (std::is_default_constructible_v<E>) {
                if (something) pointer = T(new E);
            }
            return pointer.get();
        };
        if constexpr (std::is_base_of_v<LivingObject, E>) {
            type.adopt = [](void* holder, LivingObject* object) {
                E* right = dynamic_cast<E*>(object);
                if (right) *static_cast<T*>(holder) = T(right);
                return right != nullptr;
            };
            type.living = [](void* held) -> LivingObject* { return static_cast<E*>(held); };
        }
    } else if constexpr (requires(T& v) {
                             v.has_value();
                             v.emplace();
                         }) {  // optional
        type.kind = Kind::Holder;
        type.element = &typeOf<typename T::value_type>;
        type.held = [](void* holder) -> void* {
            auto& value = *static_cast<T*>(holder);
            return value ? &*value : nullptr;
        };
        type.hold = [](void* holder, bool something) -> void* {
            auto& value = *static_cast<T*>(holder);
            value.reset();
            return something ? &value.emplace() : nullptr;
        };
    } else if constexpr (std::is_base_of_v<LivingObject, T>) {
        type.kind = Kind::Record;  // a content class: ContentClass has its fields
    } else {
        static_assert(!isReference<T>, "a Ref in CONTENT needs engine/scene/prefab.h");
        static_assert(isReference<T>, "this type has no FIELDS and no JsonConverter");
    }
}
const Type& newType(void (*describe)(Type& type)) noexcept;

template <class T>
const Type& typeOf() {
    static const Type& type = newType(describeType<T>);
    return type;
}

template <class T>
Json toJson(const T& value) {
    return writeFields(typeOf<T>(), &value, false);
}
template <class T>
bool fromJson(T& value, std::string_view text, JsonReadOptions options) {
    return readFields(typeOf<T>(), &value, text, options);
}
template <class T, class J>
    requires std::is_same_v<J, Json>
bool fromJson(T& value, const J& json, JsonReadOptions options) {
    return FieldReader(options.file, options.strict).read(typeOf<T>(), &value, json);
}
template <class T>
std::string dump(const T& value) {
    return writeFields(typeOf<T>(), &value, true).write(2);
}
template <class T>
bool setField(T& value, std::string_view path, std::string_view text) {
    return setField(typeOf<T>(), &value, path, text);
}
template <class E>
std::string enumName(E value) {
    return enumName(typeOf<E>(), static_cast<long long>(value));
}
template <class E>
bool enumFrom(std::string_view name, E& value) {
    long long number;
    if (!enumFrom(typeOf<E>(), name, number)) return false;
    value = static_cast<E>(number);
    return true;
}
