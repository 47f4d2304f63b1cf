#include "engine/scene/prefab.h"

#include "engine/base/scope.h"
#include "engine/canvas/rectangle.h"

// Spawns prefabs. Creates the whole tree of inactive objects first, then fills in the components' fields, which may
// refer to anything in the tree. Finally calls Awake and activates the objects.
class PrefabSpawner {
public:
    static SceneObject& spawn(std::string_view address, Scope& scope, SceneObject* parent) {
        const Json& json = prefabAt(address);
        const std::string name = json.isObject() ? json["name"].asText() : std::string(address);
        SceneObject& root = *new SceneObject(scope, name, parent);
        try {
            PrefabSpawner(address).fill(root, json);
        } catch (...) {
            root.destroy();
            throw;
        }
        return root;
    }

private:
    explicit PrefabSpawner(std::string_view address) : _reader(address) {}

    struct Made {
        Component* component;
        const ContentClass* content;
        const Json* fields;
    };

    void fill(SceneObject& root, const Json& json) {
        _reader.top = &root;
        make(root, json);
        addRectangles(root);
        for (auto& [component, content, fields] : _made) {
            _reader.object = component->_object;
            _reader.readFields(content->type(), content->fields(component), *fields);
        }
        place(root);
        wake(root);
        root.updateActive(!root._parent || root._parent->_activeInHierarchy);
    }

    void make(SceneObject& object, const Json& json) {
        for (const auto& [name, value] : json.members()) {
            if (name == "name") {
            } else if (name == "active") {
                _reader.read(typeOf<bool>(), &object._active, value);
            } else if (name == "at") {
                _reader.read(typeOf<Vec3>(), &object._position, value);
            } else if (name == "rotation") {
                _reader.read(typeOf<Quat>(), &object._rotation, value);
            } else if (name == "scale") {
                if (value.isNumber())
                    object._scale = Vec3{1, 1, 1} * float(value.asReal());
                else
                    _reader.read(typeOf<Vec3>(), &object._scale, value);
            } else if (name == "components") {
                for (const auto& [type, fields] : value.members()) makeComponent(object, type, fields);
            } else if (name == "children") {
                for (const Json& child : value.items()) {
                    make(*new SceneObject(object._scope, child["name"].asText(), &object), child);
                }
            } else if (name == "vars") {
                _reader.error(value, "'vars' are those of the prefab that 'use' names, and here is no 'use'");
            } else if (!name.starts_with("//")) {
                const std::vector<std::string> names{"name",       "active",   "at",  "rotation", "scale",
                                                     "components", "children", "use", "vars"};
                _reader.error(value, format("an object has no '{}'{}", name, didYouMean(name, names)));
            }
        }
    }

    void makeComponent(SceneObject& object, const std::string& type, const Json& fields) {
        const ContentClass* content = ContentClass::find(type);
        Component* component = nullptr;
        if (content && content->make) {
            const Scope::Injecting injecting(object._scope);
            LivingObject* living = content->make();
            component = dynamic_cast<Component*>(living);
            if (!component) delete living;
        }
        if (!component) {
            const char* problem = content ? "'{}' is a class, but no component that an object can have{}"
                                          : "there is no component '{}'{}";
            _reader.error(fields, format(problem, type, content ? "" : didYouMean(type, ContentClass::names())));
            return;
        }
        component->_class = content;
        object.addComponent(component);
        if (!fields.isNull()) _made.push_back({component, content, &fields});
    }

    void addRectangles(SceneObject& object) {
        if (Rectangle::isNeeded(object)) object.addComponent(new Rectangle);
        for (SceneObject* child : object._children) addRectangles(*child);
    }

    // Lays out all UI elements before any component's Awake is called.
    void place(SceneObject& object) {
        if (object._rectangle) object._rectangle->settle();
        for (SceneObject* child : object._children) place(*child);
    }

    void wake(SceneObject& object) {
        object._awake = true;
        for (size_t i = 0, count = object._components.size(); i < count; ++i) object._components[i]->Awake();
        // Awake may remove objects, so start over if the current child is no longer at its index.
        for (size_t i = 0; i < object._children.size();) {
            SceneObject* child = object._children[i];
            if (!child->_awake) wake(*child);
            i = i < object._children.size() && object._children[i] == child ? i + 1 : 0;
        }
    }

    FieldReader _reader;
    std::vector<Made> _made;
};

SceneObject& spawn(std::string_view address, Scope& scope, SceneObject* parent) {
    return PrefabSpawner::spawn(address, scope, parent);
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
