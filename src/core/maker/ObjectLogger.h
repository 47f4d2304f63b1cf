#pragma once
#include "core/util/Flags.h"

ENUM(ValueTypes, Fields = 1, Properties = 2, Methods = 4)
FLAGS(ValueTypes)

// A field of an object, or a function of it. It is read or called only when somebody asks for its text.
struct ReflectedMember {
    std::string Name;
    std::string ToString() const;  // if reading fails: the kind of error in brackets, and the reason

    // How ToString reads the value.
    void* place;
    const Type& (*type)();
    Json (*read)(void* place, const Type& type);
};

// Tells the state of an object, for log lines and error messages: ObjectLogger::Compile(gate, ", ") gives
// "Level: 3, Owner: Null". It knows the fields that a class describes. A class can also offer functions without
// parameters: properties, which change nothing, and methods, which are called only on request.
//
//     void describeProperties(ObjectLogger& log) const { log.add<&Gate::IsOpen>("IsOpen", this); }
//     void describeMethods(ObjectLogger& log) { log.add<&Gate::TakeGold>("TakeGold", this); }
//
// If the base class has such a function too, call that at the end of the derived class's function.
class ObjectLogger {
public:
    static constexpr ValueTypes Readable = ValueTypes::Fields | ValueTypes::Properties;

    template <class T>
    static std::string Compile(T& object, std::string_view joinSequence, ValueTypes types = Readable,
                               bool declaredOnly = false) {
        return Join(FindMembersInObject(object, types, declaredOnly), joinSequence);
    }

    // Lists the fields, then the properties, then the methods, as far as `types` names them. In each group those of the
    // object's own class come first; those of its bases follow, unless `declaredOnly` is set.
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

    const char* _onlyOf;  // the class whose own values are wanted; null for all
    std::vector<ReflectedMember> _members;
};
