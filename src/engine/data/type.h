#pragma once
#include <string>
#include <vector>

#include "engine/base/format.h"
#include "engine/base/ref.h"
#include "engine/data/json.h"

// What the engine knows about a type: enough to save it, load it, show it and change it by name. Descriptions are
// made from FIELDS and ENUM (fields.h) and from CONTENT (content.h) when first asked for; the code that walks over
// them is compiled once.

class FieldReader;
struct Type;
template <class T>
const Type& typeOf();

struct Field {
    std::string name;  // as in the code
    std::string key;   // as in files
    size_t offset;
    const Type& (*type)();
};

struct EnumName {
    std::string name;
    long long value;
};

// A member function that files may name: ACTION in a class's CONTENT.
struct ActionType {
    std::string name;
    const Type& (*argument)();  // null when it takes none
    void (*call)(Living& object, const Json& argument);
};

struct Type {
    enum class Kind : unsigned char { Bool, Signed, Unsigned, Real, Text, Enum, Record, Holder, List, Map, Own };
    Kind kind = Kind::Own;
    unsigned size = 0;
    const char* name = "";
    const Type& (*element)() = nullptr;  // of a Holder (an optional or a pointer), a List or a Map

    std::vector<Field> fields;  // Record
    std::vector<Field> bases;   // Record: the ones it derives from
    std::vector<ActionType> actions;
    std::vector<EnumName> values;  // Enum

    // Holder: `held` gives its value or null, and `hold` puts a new one in its place, or none.
    void* (*held)(void* holder) = nullptr;
    void* (*hold)(void* holder, bool something) = nullptr;
    // A Holder of classes that derive from one another takes over an object, if it is of the right class.
    bool (*adopt)(void* holder, Living* object) = nullptr;
    Living* (*living)(void* held) = nullptr;

    size_t (*count)(const void* list) = nullptr;
    void* (*at)(void* list, size_t index) = nullptr;
    void (*resize)(void* list, size_t count) = nullptr;  // null for a list of fixed length

    const Type& (*key)() = nullptr;  // Map
    void (*each)(const void* map, void* context,
                 void (*visit)(void* context, const void* key, const void* value)) = nullptr;
    void* (*insert)(void* map, void* context, bool (*fillKey)(void* context, void* key)) = nullptr;
    void (*clear)(void* map) = nullptr;

    // Own: a type with a form of its own; see FieldForm.
    void (*write)(const void* value, Json& json) = nullptr;
    bool (*read)(void* value, const Json& json, FieldReader& reader) = nullptr;
};

// The description that holds a record's fields. That of a content class stands in the register, since CONTENT is
// written in its .cpp.
const Type& describedFields(const Type& record);

// Reads values from a file and names what is wrong in it. A wrong field is logged and keeps its value; the rest of
// the file stands.
class FieldReader {
public:
    explicit FieldReader(std::string_view file, bool strict = true) : file(file), strict(strict) {}

    bool read(const Type& type, void* value, const Json& json);
    bool readFields(const Type& record, void* value, const Json& object);
    // Logs "Gate.json:7: GateView._openSeconds: …".
    void error(const Json& at, std::string_view text);
    // For names that other versions may know: one that resembles a known name is a mistake, any other gets a warning.
    void checkName(const Json& at, std::string_view what, std::string_view name, const std::vector<std::string>& known);

    std::string_view file;
    bool strict;  // unknown fields are mistakes
    // Where paths to other objects begin, and the top of the template.
    class SceneObject *object = nullptr, *top = nullptr;
    int errors = 0;

private:
    std::string placeOf(const Json& json) const;
    void readList(const Type& type, void* list, const Json& json);
    void readMap(const Type& type, void* map, const Json& json);
    void readHolder(const Type& type, void* holder, const Json& json);
    void readHeld(const Type& type, void* holder, const Json& json);

    struct Step {
        const char* name;  // null in a list
        size_t index = 0;
    };
    std::vector<Step> _where;
    const Json* _reading = &nothing;  // the last value with a line, for mistakes in values without one
    static const Json nothing;
};

// The form in files of a type that is neither plain nor a record: specialise this, or give the type the member
// functions `Json toJson() const` and `bool fromJson(const Json&)`.
template <class T>
struct FieldForm;

// "; did you mean '_openSeconds'?" or nothing, to end a sentence about an unknown name.
std::string didYouMean(std::string_view name, const std::vector<std::string>& names);
