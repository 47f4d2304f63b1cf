#pragma once
#include "core/shared/Flags.h"

// Tells the state of an object, for log lines and error messages: Compile(gate, ", ") gives "Level: 3, Owner: Null".
// That are the fields which its class and the ones above describe. A class can also offer functions without parameters:
//
//     void describeProperties(ObjectValues& values) const { values.add<&Gate::IsOpen>("IsOpen", this); }
//     void describeMethods(ObjectValues& values) { values.add<&Gate::TakeGold>("TakeGold", this); }
//
// A class whose base has some too calls the base's function at the end of its own.

ENUM(ValueTypes, Fields = 1, Properties = 2, Methods = 4)
FLAGS(ValueTypes)

// A field, or a function, of an object. It is read or called only when somebody asks for its value.
class ObjectValue {
public:
    std::string Name;
    std::string ToString() const;  // for one that fails, "[Error] " and why

private:
    friend class ObjectValues;
    using Read = Json (*)(void* place, const Type& type);
    ObjectValue(std::string name, void* place, const Type& type, Read read)
        : Name(std::move(name)), _place(place), _type(&type), _read(read) {}

    void* _place;
    const Type* _type;
    Read _read;
};

class ObjectValues {
public:
    explicit ObjectValues(const char* onlyOf) : _onlyOf(onlyOf) {}

    template <auto Function, class C>
    void add(const char* name, C* object) {
        using Value = std::remove_cvref_t<decltype((object->*Function)())>;
        if (_onlyOf && _onlyOf != typeName<std::remove_const_t<C>>()) return;
        All.push_back(
            {name, const_cast<std::remove_const_t<C>*>(object), typeOf<Value>(), [](void* place, const Type& type) {
                 const Value value = (static_cast<C*>(place)->*Function)();
                 return writeFields(type, &value, true);
             }});
    }
    void addFields(const Type& type, const void* object);

    std::vector<ObjectValue> All;

private:
    const char* _onlyOf;  // the class that is looked at; null for the ones above too
};

// All fields come first, then the properties, then the methods; each with those of the object's own class first.
template <class T>
std::vector<ObjectValue> FindValuesInObject(T& object, ValueTypes types = ValueTypes::Fields | ValueTypes::Properties,
                                            bool declaredOnly = false) {
    using Class = std::remove_const_t<T>;
    ObjectValues values(declaredOnly ? typeName<Class>() : nullptr);
    if (Contains(types, ValueTypes::Fields)) values.addFields(typeOf<Class>(), &object);
    if constexpr (requires { object.describeProperties(values); }) {
        if (Contains(types, ValueTypes::Properties)) object.describeProperties(values);
    }
    if constexpr (requires { object.describeMethods(values); }) {
        if (Contains(types, ValueTypes::Methods)) object.describeMethods(values);
    }
    return std::move(values.All);
}

std::string Compile(const std::vector<ObjectValue>& values, std::string_view joinSequence);

template <class T>
std::string Compile(T& object, std::string_view joinSequence,
                    ValueTypes types = ValueTypes::Fields | ValueTypes::Properties, bool declaredOnly = false) {
    return Compile(FindValuesInObject(object, types, declaredOnly), joinSequence);
}
