#pragma once
#include "engine/data/content.h"
#include "engine/math/math.h"

class Component;
class Rectangle;
class Scope;

// Places objects that move all the time, but only when somebody asks for their place.
class Placer {
public:
    virtual void placeNow() = 0;

protected:
    ~Placer() = default;
};

// An object in the tree of the scene, in the world and in the interface alike. It has a name, a place, components that
// make it something, and the objects inside it, which it owns. The topmost objects belong to their scope.
class SceneObject final : public LivingObject {
public:
    explicit SceneObject(Scope& scope, std::string name = "");
    ~SceneObject() override;

    std::string name;
    Scope& scope() const { return _scope; }

    // Ends the object and everything inside it: references to them are empty at once; the memory is freed after the
    // frame.
    void destroy();
    void end() override;

    // These functions handle the tree. A path names children of children: "Visual/Fog"; ".." is the parent.

    SceneObject* parent() const { return _parent; }
    const std::vector<SceneObject*>& children() const { return _children; }
    SceneObject& addChild(std::string name);
    SceneObject* child(std::string_view path);
    // Keeps the object's place in the world or, without `keepPlace`, its place in the parent.
    void setParent(SceneObject* parent, bool keepPlace = true);
    int siblingIndex() const;
    void setSiblingIndex(int index);
    std::string path() const;

    // Components are enabled, and tick, while their object and all above it are active.
    bool active() const { return _active; }
    bool activeInHierarchy() const { return _activeInHierarchy; }
    void setActive(bool active);

    // These functions handle the object's transform: its place in its parent or in the world. In the interface, a unit
    // of the world is one pixel.

    Vec3 localPosition() const { return placed()._position; }
    Quat localRotation() const { return placed()._rotation; }
    Vec3 localScale() const { return placed()._scale; }
    void setLocalPosition(Vec3 position);
    void setLocalRotation(const Quat& rotation);
    void setLocalScale(Vec3 scale);
    Vec3 position() const { return toWorld().at; }
    Quat rotation() const;
    void setPosition(Vec3 position);
    void setRotation(const Quat& rotation);
    const Matrix& toWorld() const;
    unsigned placeVersion() const { return _placeVersion; }  // grows with every change of toWorld
    Rectangle* rectangle() const { return _rectangle; }      // null unless the object is an interface element
    void setPlacer(Placer* placer) { _placer = placer; }     // the placer must outlive this object
    void placeLater() { invalidateToWorld(); }  // the placer calls this when it has a new place for the object

    // These functions find or add components, by class or by interface.

    template <class T>
    T* get() const;
    template <class T>
    T* getAbove() const;  // searches this object, then those above it
    template <class T>
    T* getBelow(bool inactiveToo = true) const;  // searches this object and those below it, depth first
    template <class T>
    std::vector<T*> allBelow(bool inactiveToo = true) const;
    template <class T, class Visit>
    void eachBelow(Visit visit) const {  // like allBelow, but makes no list; `visit` must not change the tree
        visitBelow<T>(true, [&](T* wanted) {
            visit(wanted);
            return false;
        });
    }
    template <class T>
    T& add();
    const std::vector<Component*>& components() const { return _components; }

private:
    friend class Component;
    friend class Rectangle;
    friend class PrefabSpawner;
    SceneObject(Scope& scope, std::string name, SceneObject* parent);  // inactive until the prefab wakes it
    void addComponent(Component* component);
    void updateActive(bool parentActive);
    const SceneObject& placed() const {
        if (_placer) _placer->placeNow();
        return *this;
    }
    void placeChanged();
    void invalidateToWorld();
    template <class T, class Visit>
    bool visitBelow(bool inactiveToo, Visit visit) const;

    Scope& _scope;
    SceneObject* _parent = nullptr;
    std::vector<SceneObject*> _children;
    std::vector<Component*> _components;
    Rectangle* _rectangle = nullptr;
    Placer* _placer = nullptr;
    Vec3 _position, _scale{1, 1, 1};
    Quat _rotation;
    mutable Matrix _toWorld;
    mutable bool _moved = false;
    unsigned _placeVersion = 0;
    bool _active = true, _activeInHierarchy = false, _awake = false;
    bool _isEnding = false;  // end() calls hooks, and they may call it again
};

// A part that gives a scene object its abilities. Derived classes override the hooks that they need. Classes that are
// registered with CONTENT can be used by name in prefab files:
//
//     class GateView : public Component {
//         void Awake() override;                   // the prefab is complete, fields are filled
//     protected:
//         Ref<FogView> _fog;                       // "_fog": "Visual/Fog"
//         float _openSeconds = 1.5f;
//         Inject<ITimeService> _timeService;
//     };
//     CONTENT(GateView, _fog, _openSeconds)
class Component : public LivingObject {
public:
    SceneObject& object() const { return *_object; }
    bool enabled() const { return _enabled; }
    void setEnabled(bool enabled);
    bool running() const { return _running; }                    // true while enabled in an active object
    const ContentClass* contentClass() const { return _class; }  // null unless a prefab made the component

protected:
    virtual void Awake() {}  // called once, when the objects around the component exist; also in an inactive object
    virtual void OnEnable() {}
    virtual void Start() {}      // called once, before the first update
    virtual void Update();       // called in each frame while enabled
    virtual void LateUpdate();   // called after the animation
    virtual void OnDisable() {}  // also called before the component is destroyed

private:
    friend class SceneObject;
    friend class SceneUpdates;
    friend class PrefabSpawner;
    void setRunning(bool running);

    SceneObject* _object = nullptr;
    const ContentClass* _class = nullptr;
    bool _enabled = true, _running = false, _started = false;
    bool _updates = true, _updatesLate = true;  // false once the hook turns out not to be overridden
};

// Returns the topmost objects. A new object comes last.
const std::vector<SceneObject*>& sceneRoots();

// Makes a component, and fills its Inject members from the object's scope.
Component* makeComponent(SceneObject& object, Component* (*make)());

template <class T>
T& SceneObject::add() {
    auto* component = static_cast<T*>(makeComponent(*this, []() -> Component* { return new T; }));
    addComponent(component);
    return *component;
}
template <class T>
T* SceneObject::get() const {
    for (Component* component : _components) {
        if (T* wanted = dynamic_cast<T*>(component)) return wanted;
    }
    return nullptr;
}
template <class T>
T* SceneObject::getAbove() const {
    for (const SceneObject* object = this; object; object = object->_parent) {
        if (T* wanted = object->get<T>()) return wanted;
    }
    return nullptr;
}
template <class T, class Visit>
bool SceneObject::visitBelow(bool inactiveToo, Visit visit) const {
    if (!inactiveToo && !_active) return false;
    for (Component* component : _components) {
        if (T* wanted = dynamic_cast<T*>(component); wanted && visit(wanted)) return true;
    }
    for (SceneObject* child : _children) {
        if (child->visitBelow<T>(inactiveToo, visit)) return true;
    }
    return false;
}
template <class T>
T* SceneObject::getBelow(bool inactiveToo) const {
    T* found = nullptr;
    visitBelow<T>(inactiveToo, [&](T* wanted) { return (found = wanted); });
    return found;
}
template <class T>
std::vector<T*> SceneObject::allBelow(bool inactiveToo) const {
    std::vector<T*> all;
    visitBelow<T>(inactiveToo, [&](T* wanted) {
        all.push_back(wanted);
        return false;
    });
    return all;
}
// Finds all components of a class or interface, also in inactive objects.
template <class T>
std::vector<T*> findAll() {
    std::vector<T*> all;
    for (SceneObject* root : sceneRoots()) root->eachBelow<T>([&](T* each) { all.push_back(each); });
    return all;
}
