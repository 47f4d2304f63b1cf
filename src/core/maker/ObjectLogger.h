#pragma once
#include "core/util/Flags.h"

ENUM(ValueTypes, Fields = 1, Properties = 2, Methods = 4)
FLAGS(ValueTypes)

// A field or function of an object. It is only read or called when ToString is called.
struct ReflectedMember {
    std::string Name;
    std::string ToString() const;  // if reading fails, returns the exception's type in brackets and its message

    // How ToString reads the value.
    void* place;
    const Type& (*type)();
    Json (*read)(void* place, const Type& type);
};

// Describes the state of an object for log and error messages, using reflection: ObjectLogger::Compile(gate, ", ")
// returns "Level: 3, Owner: Null". It lists the fields that a class declares for reflection. A class can also add
// functions without parameters: properties, which have no side effects, and methods, which are only called on request.
//
//     void describeProperties(ObjectLogger& log) const { log.add<&Gate::IsOpen>("IsOpen", this); }
//     void describeMethods(ObjectLogger& log) { log.add<&Gate::TakeGold>("TakeGold", this); }
//
// If the base class also has one of these functions, call it at the end of the derived class's function.
class ObjectLogger {
public:
    static constexpr ValueTypes Readable = ValueTypes::Fields | ValueTypes::Properties;

    template <class T>
    static std::string Compile(T& object, std::string_view joinSequence, ValueTypes types = Readable,
                               bool declaredOnly = false) {
        return Join(FindMembersInObject(object, types, declaredOnly), joinSequence);
    }

    // Returns the fields, properties and methods selected by `types`, in that order. In each group, members of the
    // object's own class come before those of its base classes, which `declaredOnly` leaves out.
    template <class T>
    static std::vector<ReflectedMember> FindMembersInObject(T& object, ValueTypes types = Readable,
                                                            bool declaredOnly = false) {
        using Class = std::remove_const_t<T>;
        ObjectLogger log(declaredOnly ? typeName<Class>() : nullptr);
        if (Contains(types, ValueTypes::Fields)) log.addFields(typeOf<Class>(), const_cast<Class*>(&object));
        if constexpr (requires { object.describeProperties(log); }) {
            if (Contains(types, ValueTypes::Properties)) object.describeProperties(log);
        }
        if constexpr (requires { object.describeMethods(log); }) {
            if (Contains(types, ValueTypes::Methods)) object.describeMethods(log);
        }
        return std::move(log._members);
    }

    template <auto Function, class C>
    void add(const char* name, C* object) {
        using Class = std::remove_const_t<C>;
        using Value = std::remove_cvref_t<decltype((object->*Function)())>;
        if (_onlyOf && _onlyOf != typeName<Class>()) return;
        _members.push_back({name, const_cast<Class*>(object), typeOf<Value>, [](void* place, const Type& type) {
                                const Value value = (static_cast<C*>(place)->*Function)();
                                return writeFields(type, &value, true);
                            }});
    }

private:
    explicit ObjectLogger(const char* onlyOf) : _onlyOf(onlyOf) {}
    void addFields(const Type& type, void* object);
    static std::string Join(const std::vector<ReflectedMember>& members, std::string_view joinSequence);

    const char* _onlyOf;  // the only class whose members are listed; null for all
    std::vector<ReflectedMember> _members;
};
