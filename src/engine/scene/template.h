#pragma once
#include "engine/scene/scene.h"

// Templates: files that describe an object with its components and children.
//
//     {
//       "vars": {"title": "", "color": "pink"},            what a user of this template may set
//       "at": [0, 1.5, 0], "rotation": [0, 90, 0], "scale": 1.2, "active": false,
//       "components": {"GateView": {"_fog": "Visual/Fog", "_openSeconds": 0.5}},
//       "children": [
//         {"name": "Visual", "children": [{"name": "Fog"}]},
//         {"name": "Title", "use": "Title", "vars": {"text": "$title"}, "components": {"Label": {"size": 60}}}
//       ]
//     }
//
// "use" places another template here; what stands beside it is laid over it: components field by field, children
// after its own. "$title" stands for the variable, alone or inside a longer text: "button_${size}_$color". A whole
// template may be another one with other values; {"use": "Button", "vars": {"color": "blue"}} has all its variables.
//
// A child with the name of one of the used template's own changes that part, in the same way and to any depth:
// {"use": "RewardTile", "children": [{"name": "Amount", "vars": {"size": 60}}, {"name": "Icon", "active": false}]}.

// Makes an object from a template. Mistakes in the file are logged; what could be made stands.
SceneObject& spawn(std::string_view address, Scope& scope, SceneObject* parent = nullptr);

// The whole description that an address leads to, with everything it uses put in place; made once for each game.
const Json& templateAt(std::string_view address);
// The components of its topmost object alone. That takes next to no time, also for a large template.
Json topComponentsAt(std::string_view address);

// A reference in a template is a path to an object, from the one that holds the component: "Visual/Fog", "..", or
// from the template's top: "/Visual". For a component's class the object must have one.
SceneObject* objectAt(const Json& json, FieldReader& reader);
template <class T>
struct FieldForm<Ref<T>> {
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

// A call that a template wires up: "UI_Close", or ["UI_OpenTab", 2]. It goes to the nearest component, here or above,
// that offers an ACTION of this name.
class Action {
public:
    void operator()() const;
    explicit operator bool() const { return bool(_target); }
    bool read(const Json& json, FieldReader& reader);

private:
    Ref<Component> _target;
    const ActionType* _action = nullptr;
    Json _argument;
};
template <>
struct FieldForm<Action> {
    static void write(const Action&, Json&) {}
    static bool read(Action& action, const Json& json, FieldReader& reader) { return action.read(json, reader); }
};
