#include "engine/template.h"

#include <algorithm>
#include <map>

#include "engine/log.h"
#include "engine/scope.h"

// ---- putting templates together

using Vars = std::vector<Json::Member>;

static const Json* findVar(const Vars& vars, std::string_view name) {
    for (const Json::Member& var : vars) {
        if (var.name == name) return &var.value;
    }
    return nullptr;
}

// Replaces "$name" by the variable: a whole text by whatever it is, inside a longer one by its text.
static void fillIn(Json& json, const Vars& vars) {
    if (json.isList()) {
        for (Json& item : json.items()) fillIn(item, vars);
    } else if (json.isObject()) {
        for (Json::Member& member : json.members()) fillIn(member.value, vars);
    } else if (json.isText() && json.asText().find('$') != std::string::npos) {
        const std::string text = json.asText();
        std::string filled;
        for (size_t i = 0; i < text.size();) {
            size_t end = i + 1;
            while (end < text.size() && (std::isalnum(static_cast<unsigned char>(text[end])) || text[end] == '_')) ++end;
            const Json* value = text[i] == '$' ? findVar(vars, std::string_view(text).substr(i + 1, end - i - 1)) : nullptr;
            if (!value) {
                if (text[i] == '$' && end > i + 1 && std::isalpha(static_cast<unsigned char>(text[i + 1]))) {
                    std::vector<std::string> names;
                    for (const Json::Member& var : vars) names.push_back(var.name);
                    const std::string name = text.substr(i + 1, end - i - 1);
                    FieldReader("").error(json, format("there is no variable '{}'{}", name, didYouMean(name, names)));
                }
                filled += text[i++];
                continue;
            }
            if (i == 0 && end == text.size()) {
                json = *value;
                return;
            }
            filled += value->isText() ? value->asText() : value->write();
            i = end;
        }
        json = Json(filled);
    }
}

static void layOver(Json& below, Json& above) {
    for (Json::Member& member : above.members()) {
        Json* old = below.find(member.name);
        if (member.name == "use" || member.name == "vars") continue;
        if (old && member.name == "children" && old->isList() && member.value.isList()) {
            for (Json& child : member.value.items()) old->add(std::move(child));
        } else if (old && old->isObject() && member.value.isObject()) {
            layOver(*old, member.value);
        } else {
            below.set(member.name, std::move(member.value));
        }
    }
}

static bool putTogether(Json& node, int depth) {
    if (!node.isObject()) return true;
    if (depth > 40) {
        FieldReader("").error(node, "templates use one another in a circle, or too deeply");
        return false;
    }
    if (const Json* use = node.find("use")) {
        Json used;
        FieldReader reader("");
        if (contentExists(*use, reader) && ContentFiles::readJson(use->asText(), used) && used.isObject()) {
            Vars vars = used["vars"].members();
            for (const Json::Member& var : node["vars"].members()) {
                const auto known = std::find_if(vars.begin(), vars.end(), [&](auto& each) { return each.name == var.name; });
                if (known != vars.end()) {
                    known->value = var.value;
                    continue;
                }
                std::vector<std::string> names;
                for (const Json::Member& each : vars) names.push_back(each.name);
                FieldReader("").error(var.value, format("{} has no variable '{}'{}", use->asText(), var.name, didYouMean(var.name, names)));
            }
            used.remove("vars");
            fillIn(used, vars);
            if (!used.find("name")) used.set("name", use->asText().substr(use->asText().rfind('/') + 1));
            layOver(used, node);
            node = std::move(used);
            return putTogether(node, depth + 1);
        }
        node.remove("use");
    }
    if (Json* children = node.find("children")) {
        for (Json& child : children->items()) {
            if (!putTogether(child, depth + 1)) return false;
        }
    }
    return true;
}

static PerGame<std::map<std::string, Json, std::less<>>> templates;

const Json& templateAt(std::string_view address) {
    const auto found = templates->find(address);
    if (found != templates->end()) return found->second;
    Json json;
    if (ContentFiles::readJson(address, json)) {
        const Vars vars = json["vars"].members();
        json.remove("vars");
        fillIn(json, vars);
        if (!putTogether(json, 0)) json = Json();
    }
    if (!json.isObject() && json.line()) FieldReader("").error(json, "expected an object with components and children");
    if (json.isObject() && !json.find("name")) json.set("name", address.substr(address.rfind('/') + 1));
    return templates->emplace(address, std::move(json)).first->second;
}

// ---- making objects

// Makes the whole tree silently, then fills the fields, so that they can refer to anything in it, then wakes it.
class Template {
public:
    static SceneObject& spawn(std::string_view address, Scope& scope, SceneObject* parent) {
        const Json& json = templateAt(address);
        Template made(address);
        SceneObject& root = made.make(json, scope, parent);
        if (!json.isObject()) root.name = address;
        made._reader.top = &root;
        for (auto& [component, content, fields] : made._made) {
            made._reader.object = component->_object;
            made._reader.readFields(content->type(), content->fields(component), *fields);
        }
        made.wake(root);
        root.updateActive(!parent || parent->_activeInHierarchy);
        return root;
    }

private:
    explicit Template(std::string_view address) : _reader(address) {}

    struct Made {
        Component* component;
        const ContentClass* content;
        const Json* fields;
    };

    SceneObject& make(const Json& json, Scope& scope, SceneObject* parent) {
        auto& object = *new SceneObject(scope, json["name"].asText(), parent);
        for (const auto& [name, value] : json.members()) {
            if (name == "name") {
            } else if (name == "active") {
                _reader.read(typeOf<bool>(), &object._active, value);
            } else if (name == "at") {
                _reader.read(typeOf<Vec3>(), &object._position, value);
            } else if (name == "rotation") {
                _reader.read(typeOf<Quat>(), &object._rotation, value);
            } else if (name == "scale") {
                if (value.isNumber()) object._scale = Vec3{1, 1, 1} * float(value.asReal());
                else _reader.read(typeOf<Vec3>(), &object._scale, value);
            } else if (name == "components") {
                for (const auto& [type, fields] : value.members()) makeComponent(object, type, fields);
            } else if (name == "children") {
                for (const Json& child : value.items()) make(child, scope, &object);
            } else if (!name.starts_with("//")) {
                const std::vector<std::string> names{"active", "at", "rotation", "scale", "components", "children", "use", "vars"};
                _reader.error(value, format("an object has no '{}'{}", name, didYouMean(name, names)));
            }
        }
        return object;
    }

    void makeComponent(SceneObject& object, const std::string& type, const Json& fields) {
        const ContentClass* content = ContentClass::find(type);
        Component* component = nullptr;
        if (content && content->make) {
            const Scope::Injecting injecting(object._scope);
            Living* living = content->make();
            component = dynamic_cast<Component*>(living);
            if (!component) delete living;
        }
        if (!component) {
            _reader.error(fields, format("there is no component '{}'{}", type, didYouMean(type, ContentClass::names())));
            return;
        }
        component->_class = content;
        object.addComponent(component);
        if (!fields.isNull()) _made.push_back({component, content, &fields});
    }

    void wake(SceneObject& object) {
        object._awake = true;
        for (size_t i = 0, count = object._components.size(); i < count; ++i) object._components[i]->Awake();
        for (size_t i = 0, count = object._children.size(); i < count; ++i) {
            if (!object._children[i]->_awake) wake(*object._children[i]);
        }
    }

    FieldReader _reader;
    std::vector<Made> _made;
};

SceneObject& spawn(std::string_view address, Scope& scope, SceneObject* parent) {
    return Template::spawn(address, scope, parent);
}

SceneObject* objectAt(const Json& json, FieldReader& reader) {
    if (!json.isText() || !reader.object) {
        if (!json.isNull()) reader.error(json, "expected the path of an object");
        return nullptr;
    }
    std::string_view path = json.asText();
    SceneObject* from = reader.object;
    if (path.starts_with('/')) {
        path.remove_prefix(1);
        from = reader.top;
    }
    SceneObject* found = from->child(path);
    if (!found) reader.error(json, format("there is no object '{}' from {}", json.asText(), reader.object->path()));
    return found;
}

// ---- actions

static const ActionType* findAction(const Type& record, std::string_view name, std::vector<std::string>& names) {
    const Type& type = describedFields(record);
    for (const ActionType& action : type.actions) {
        if (action.name == name) return &action;
        names.push_back(action.name);
    }
    for (const Field& base : type.bases) {
        if (const ActionType* action = findAction(base.type(), name, names)) return action;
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
            const ActionType* action = content ? findAction(content->type(), name, names) : nullptr;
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
