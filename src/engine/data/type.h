#pragma once
#include <string>
#include <vector>

#include "engine/base/format.h"
#include "engine/base/ref.h"
#include "engine/data/json.h"

// Reflection: a Type describes a C++ type, so that the engine can save, load, display and change its values by name.
// The descriptions are created on first use, from FIELDS and ENUM (fields.h) and from CONTENT (content.h).

class FieldReader;
struct Type;
template <class T>
const Type& typeOf();

struct Field {
    std::string name;  // the name in the code; in classes with CONTENT, the same as the key
    std::string key;   // the name in JSON
    size_t offset;
    const Type& (*type)();
};

struct EnumName {
    std::string name;
    long long value;
};

// A member function that content files can call by name. It is listed as an ACTION in the CONTENT of its class.
struct ActionDescriptor {
    std::string name;
    const Type& (*argument)();  // the type of the argument; null when there is none
    void (*call)(LivingObject& object, const Json& argument);
};

struct Type {
    enum class Kind : unsigned char { Bool, Signed, Unsigned, Real, Text, Enum, Record, Holder, List, Map, Custom };
    Kind kind = Kind::Custom;
    unsigned size = 0;
    const char* name = "";
    const Type& (*element)() = nullptr;  // the type in a Holder (an optional or a pointer), a List or a Map

    std::vector<Field> fields;  // the fields of a Record
    std::vector<Field> bases;   // the base classes of a Record, as listed with BASE
    std::vector<ActionDescriptor> actions;
    std::vector<EnumName> values;  // the names of an Enum's values

    // For a Holder: `held` returns its value or null; `hold` puts a new value into it, or empties it.
    void* (*held)(void* holder) = nullptr;
    void* (*hold)(void* holder, bool something) = nullptr;
    // For a Holder of living objects: `adopt` takes ownership of an object if its class fits; `living` returns the held
    // object.
    bool (*adopt)(void* holder, LivingObject* object) = nullptr;
    LivingObject* (*living)(void* held) = nullptr;

    size_t (*count)(const void* list) = nullptr;
    void* (*at)(void* list, size_t index) = nullptr;
    void (*resize)(void* list, size_t count) = nullptr;  // null for a list of fixed length

    const Type& (*key)() = nullptr;  // the type of a Map's keys
    void (*each)(const void* map, void* context,
                 void (*visit)(void* context, const void* key, const void* value)) = nullptr;
    void* (*insert)(void* map, void* context, bool (*fillKey)(void* context, void* key)) = nullptr;
    void (*clear)(void* map) = nullptr;

    // For the kind Custom, a type with its own JSON format; see JsonConverter.
    void (*write)(const void* value, Json& json) = nullptr;
    bool (*read)(void* value, const Json& json, FieldReader& reader) = nullptr;
};

// Returns the Type that has the fields of a record. For a content class, that is the one registered with CONTENT in the
// .cpp of the class.
const Type& describedFields(const Type& record);

// Reads values from JSON. Invalid parts are logged and skipped; the rest is read.
class FieldReader {
public:
    explicit FieldReader(std::string_view file, bool strict = true) : file(file), strict(strict) {}

    bool read(const Type& type, void* value, const Json& json);
    bool readFields(const Type& record, void* value, const Json& object);
    // Logs an error like "Gate.json:7: _openSeconds: …".
    void error(const Json& at, std::string_view text);
    // Logs a name that is not in `known`: as an error if it resembles a known name, otherwise as a warning, because
    // another version of the game may know it.
    void checkName(const Json& at, std::string_view what, std::string_view name, const std::vector<std::string>& known);

    std::string_view file;
    bool strict;  // whether unknown fields and unexpected nulls are errors
    // Paths of objects are relative to `object`, or to `top` if they begin with "/".
    class SceneObject *object = nullptr, *top = nullptr;
    int errors = 0;

private:
    std::string locationOf(const Json& json) const;
    void readList(const Type& type, void* list, const Json& json);
    void readMap(const Type& type, void* map, const Json& json);
    void readHolder(const Type& type, void* holder, const Json& json);
    void readHeld(const Type& type, void* holder, const Json& json);

    struct Step {
        const char* name;  // null for an element of a list
        size_t index = 0;
    };
    std::vector<Step> _where;
    const Json* _reading = &nothing;  // the most recent value with a line number, for errors in values without one
    static const Json nothing;
};

// Defines a custom JSON format for a type. Specialise this template for the type, or give the type the member functions
// `Json toJson() const` and `bool fromJson(const Json&)`.
template <class T>
struct JsonConverter;

// Returns the end of an error message about an unknown name: "; did you mean '_openSeconds'?". Returns an empty string
// if no name is similar.
std::string didYouMean(std::string_view name, const std::vector<std::string>& names);
