#pragma once
#include <string>
#include <vector>

#include "engine/base/format.h"
#include "engine/base/ref.h"
#include "engine/data/json.h"

// Reflection: a Type describes a type of the code, so that the engine can save, load, show and change its values by
// name. The descriptions are made from FIELDS and ENUM (fields.h) and from CONTENT (content.h) when they are first
// needed.

class FieldReader;
struct Type;
template <class T>
const Type& typeOf();

struct Field {
    std::string name;  // the name in the code; in classes with CONTENT, the same as the key
    std::string key;   // the name in files
    size_t offset;
    const Type& (*type)();
};

struct EnumName {
    std::string name;
    long long value;
};

// A member function that files can call by its name. The CONTENT of its class lists it as an ACTION.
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
    std::vector<Field> bases;   // the classes that a Record derives from
    std::vector<ActionDescriptor> actions;
    std::vector<EnumName> values;  // the names of an Enum's values

    // For a Holder: `held` returns its value or null; `hold` puts a new value into it, or empties it.
    void* (*held)(void* holder) = nullptr;
    void* (*hold)(void* holder, bool something) = nullptr;
    // For a Holder of living objects: `adopt` takes over an object if its class fits; `living` returns the held object.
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

    // For the kind Custom, a type with its own form in files; see JsonConverter.
    void (*write)(const void* value, Json& json) = nullptr;
    bool (*read)(void* value, const Json& json, FieldReader& reader) = nullptr;
};

// Returns the description that has the fields of a record. For a content class this is the one made by CONTENT, which
// stands in the .cpp of the class.
const Type& describedFields(const Type& record);

// Reads values from a file. Wrong parts are logged and left out; the rest is read.
class FieldReader {
public:
    explicit FieldReader(std::string_view file, bool strict = true) : file(file), strict(strict) {}

    bool read(const Type& type, void* value, const Json& json);
    bool readFields(const Type& record, void* value, const Json& object);
    // Logs a mistake as "Gate.json:7: GateView._openSeconds: …".
    void error(const Json& at, std::string_view text);
    // Logs an unknown name: as a mistake if it resembles a known one, else as a warning, as another version may know
    // it.
    void checkName(const Json& at, std::string_view what, std::string_view name, const std::vector<std::string>& known);

    std::string_view file;
    bool strict;  // unknown fields are mistakes
    // `object` is where relative paths to other objects begin; `top` is the topmost object of the prefab.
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
    const Json* _reading = &nothing;  // the last value with a line, for mistakes in values without one
    static const Json nothing;
};

// Says how a type that is neither plain nor a record is written in files. Specialise this for the type, or give the
// type the member functions `Json toJson() const` and `bool fromJson(const Json&)`.
template <class T>
struct JsonConverter;

// Returns "; did you mean '_openSeconds'?" or nothing, as the end of a sentence about an unknown name.
std::string didYouMean(std::string_view name, const std::vector<std::string>& names);
