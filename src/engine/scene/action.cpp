#include "engine/scene/prefab.h"

static const ActionDescriptor* findAction(const Type& record, std::string_view name, std::vector<std::string>& names) {
    const Type& type = describedFields(record);
    for (const ActionDescriptor& action : type.actions) {
        if (action.name == name) return &action;
        names.push_back(action.name);
    }
    for (const Field& base : type.bases) {
        if (const ActionDescriptor* action = findAction(base.type(), name, names)) return action;
    }
    return nullptr;
}

bool Action::read(const Json& json, FieldReader& reader) {
    *this = {};
    const std::string& name = json.isList() ? json[0].asText() : json.asText();
    if (name.empty() || !reader.object) return json.isNull() || json.isText();
    std::vector<std::string> names;
    for (SceneObject* object = reader.object; object; object = object->parent()) {
        for (Component* component : object->components()) {
            const ContentClass* content = component->contentClass();
            const ActionDescriptor* action = content ? findAction(content->type(), name, names) : nullptr;
            if (!action) continue;
            if (json.isList() != (action->argument != nullptr) || (json.isList() && json.size() != 2)) {
                reader.error(json, format("{} takes {}", name, action->argument ? "one argument" : "no argument"));
                return true;
            }
            _target = component;
            _action = action;
            _argument = json[1];
            return true;
        }
    }
    reader.error(json, format("nothing here or above has an action '{}'{}", name, didYouMean(name, names)));
    return true;
}

void Action::operator()() const {
    if (_target) _action->call(*_target, _argument);
}
