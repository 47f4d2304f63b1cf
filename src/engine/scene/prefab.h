#pragma once
#include "engine/scene/scene.h"

// Prefabs are files that describe an object with its components and children:
//
//     {
//       "vars": {"title": "", "color": "pink"},            variables that users of this prefab can set
//       "at": [0, 1.5, 0], "rotation": [0, 90, 0], "scale": 1.2, "active": false,
//       "components": {"GateView": {"_fog": "Visual/Fog", "_openSeconds": 0.5}},
//       "children": [
//         {"name": "Visual", "children": [{"name": "Fog"}]},
//         {"name": "Title", "use": "Title", "vars": {"text": "$title"}, "components": {"Label": {"size": 60}}}
//       ]
//     }
//
// "use" inserts another prefab. The fields next to "use" override those of the inserted prefab: components are merged
// field by field, and new children are added after the existing ones. "$title" is replaced by the variable's value,
// also inside a longer text: "button_${size}_$color". A prefab can be a variant of another one:
// {"use": "Button", "vars": {"color": "blue"}} has all the variables of Button.
//
// A child with the same name as a child of the inserted prefab overrides that child in the same way, at any depth:
// {"use": "RewardTile", "children": [{"name": "Amount", "vars": {"size": 60}}, {"name": "Icon", "active": false}]}.

// Creates an object from a prefab. Errors in the file are logged, and the rest is created anyway.
SceneObject& spawn(std::string_view address, Scope& scope, SceneObject* parent = nullptr);

// Returns the prefab at an address as JSON, with all nested prefabs expanded. The result is cached.
const Json& prefabAt(std::string_view address);
// Returns only the components of the prefab's root object. This is fast, even for a large prefab.
Json topComponentsAt(std::string_view address);

// Resolves a reference to an object in a prefab. Returns null if there is no such object. The path is relative to the
// object with the component ("Visual/Fog", "..") or to the prefab's root ("/Visual"). For a Ref to a component, the
// object must have a component of that class.
SceneObject* objectAt(const Json& json, FieldReader& reader);
template <class T>
struct JsonConverter<Ref<T>> {
    static void write(const Ref<T>&, Json&) {}
    static bool read(Ref<T>& reference, const Json& json, FieldReader& reader) {
        SceneObject* object = objectAt(json, reader);
        if (!object) return json.isNull();
        if constexpr (std::is_same_v<T, SceneObject>) {
            reference = object;
        } else {
            reference = object->get<T>();
            if (!reference) reader.error(json, format("'{}' has no {}", json.asText(), typeName<T>()));
        }
        return true;
    }
};

// A call that a prefab defines: "UI_Close", or ["UI_OpenTab", 2] with an argument. The nearest component that has an
// ACTION of this name receives the call. It can be on the same object or on an ancestor.
class Action {
public:
    void operator()() const;
    explicit operator bool() const { return bool(_target); }
    bool read(const Json& json, FieldReader& reader);

private:
    Ref<Component> _target;
    const ActionDescriptor* _action = nullptr;
    Json _argument;
};
template <>
struct JsonConverter<Action> {
    static void write(const Action&, Json&) {}
    static bool read(Action& action, const Json& json, FieldReader& reader) { return action.read(json, reader); }
};
