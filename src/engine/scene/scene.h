#pragma once
#include "engine/data/content.h"
#include "engine/math/math.h"

class Component;
class Rectangle;
class Scope;

// Updates the transforms of constantly moving objects lazily, when they are read.
class Placer {
public:
    virtual void placeNow() = 0;

protected:
    ~Placer() = default;
};

// A node of the scene graph, in the world or in the UI. It has a name, a transform and components, and owns its
// children. Root objects are owned by their scope.
class SceneObject final : public LivingObject {
public:
    explicit SceneObject(Scope& scope, std::string name = "");
    ~SceneObject() override;

    std::string name;
    Scope& scope() const { return _scope; }

    // Destroys the object with its components and children. References to them become empty immediately; the memory is
    // freed after the frame.
    void destroy();
    void end() override;

    // These functions handle the hierarchy. A path can lead to a deeper descendant, such as "Visual/Fog"; ".." is the
    // parent.

    SceneObject* parent() const { return _parent; }
    const std::vector<SceneObject*>& children() const { return _children; }
    SceneObject& addChild(std::string name);
    SceneObject* child(std::string_view path);
    // Keeps the object's world transform, or its local transform if `keepPlace` is false.
    void setParent(SceneObject* parent, bool keepPlace = true);
    int siblingIndex() const;
    void setSiblingIndex(int index);
    std::string path() const;

    // Components run only while their object and all its ancestors are active.
    bool active() const { return _active; }
    bool activeInHierarchy() const { return _activeInHierarchy; }
    void setActive(bool active);

    // These functions handle the object's transform, relative to its parent or to the world. In a canvas on the screen,
    // one world unit is one pixel.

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
    unsigned placeVersion() const { return _placeVersion; }  // increases whenever the world transform may have changed
    Rectangle* rectangle() const { return _rectangle; }      // null unless the object is a UI element
    void setPlacer(Placer* placer) { _placer = placer; }     // the placer must outlive this object
    void placeLater() { invalidateToWorld(); }  // the placer calls this when the object's transform is out of date

    // These functions find or add components, by class or by interface.

    template <class T>
    T* get() const;
    template <class T>
    T* getAbove() const;  // searches this object, then its ancestors
    template <class T>
    T* getBelow(bool inactiveToo = true) const;  // searches this object and its descendants, depth first
    template <class T>
    std::vector<T*> allBelow(bool inactiveToo = true) const;
    template <class T, class Visit>
    void eachBelow(Visit visit) const {  // like allBelow, but creates no list; `visit` must not change the tree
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
    // Creates an inactive object. The caller activates it.
    SceneObject(Scope& scope, std::string name, SceneObject* parent);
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
    bool _isEnding = false;  // guards against hooks that call end() again
};

// The base class of components, which give scene objects their behaviour. Derived classes override the hooks that they
// need. Classes that are registered with CONTENT can be used by name in prefab files:
//
//     class GateView : public Component {
//         void Awake() override;                   // the prefab is complete, and its fields are set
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
    const ContentClass* contentClass() const { return _class; }  // null unless the component was created by a prefab

protected:
    // Called once, even if the object is inactive. In a prefab, all objects and components exist by then.
    virtual void Awake() {}
    virtual void OnEnable() {}
    virtual void Start() {}      // called once after OnEnable, when the next update begins
    virtual void Update();       // called in each frame while enabled
    virtual void LateUpdate();   // called in each frame after the animations
    virtual void OnDisable() {}  // also called when a running component is destroyed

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

// Returns the root objects of the scene. New objects are added at the end.
const std::vector<SceneObject*>& sceneRoots();

// Creates a component, and fills its Inject members from the object's scope.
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
// Returns all components of a class or interface in the scene, including those in inactive objects.
template <class T>
std::vector<T*> findAll() {
    std::vector<T*> all;
    for (SceneObject* root : sceneRoots()) root->eachBelow<T>([&](T* each) { all.push_back(each); });
    return all;
}
