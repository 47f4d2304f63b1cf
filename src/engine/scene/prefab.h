#pragma once
#include "engine/scene/scene.h"

// Prefabs: files that describe an object with its components and children.
//
//     {
//       "vars": {"title": "", "color": "pink"},            what a user of this prefab may set
//       "at": [0, 1.5, 0], "rotation": [0, 90, 0], "scale": 1.2, "active": false,
//       "components": {"GateView": {"_fog": "Visual/Fog", "_openSeconds": 0.5}},
//       "children": [
//         {"name": "Visual", "children": [{"name": "Fog"}]},
//         {"name": "Title", "use": "Title", "vars": {"text": "$title"}, "components": {"Label": {"size": 60}}}
//       ]
//     }
//
// "use" places another prefab here. The fields beside "use" change that prefab: components field by field, and new
// children come after the prefab's own. "$title" stands for the variable, alone or inside a longer text:
// "button_${size}_$color". A whole prefab may be another one with other values:
// {"use": "Button", "vars": {"color": "blue"}} has all the variables of Button.
//
// A child with the same name as a child of the used prefab changes that child, in the same way and to any depth:
// {"use": "RewardTile", "children": [{"name": "Amount", "vars": {"size": 60}}, {"name": "Icon", "active": false}]}.

// Makes an object from a prefab. Mistakes in the file are logged, and the rest is made all the same.
SceneObject& spawn(std::string_view address, Scope& scope, SceneObject* parent = nullptr);

// Returns the whole description at an address, with all used prefabs put in place. It is made once for each game.
const Json& prefabAt(std::string_view address);
// Returns only the components of the topmost object. This takes next to no time, also for a large prefab.
Json topComponentsAt(std::string_view address);

// Finds the object that a reference in a prefab names. The path leads from the object with the component ("Visual/Fog",
// "..") or from the prefab's top ("/Visual"). For a Ref to a component, the object must have a component of that class.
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

// A call that a prefab sets up: "UI_Close", or ["UI_OpenTab", 2]. It goes to the nearest component, here or above, that
// offers an ACTION of this name.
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
