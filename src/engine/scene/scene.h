#pragma once
#include "engine/data/content.h"
#include "engine/math/math.h"

class Component;
class Rectangle;
class Scope;

// Places objects that move all the time: not before somebody asks where they are.
class Placer {
public:
    virtual void placeNow() = 0;

protected:
    ~Placer() = default;
};

// A thing in the tree of the scene, of the world and of the interface alike: a name, a place, components that make
// it something, and the objects inside it, which it owns. The topmost ones belong to their scope.
class SceneObject final : public Living {
public:
    explicit SceneObject(Scope& scope, std::string name = "");
    ~SceneObject() override;

    std::string name;
    Scope& scope() const { return _scope; }

    // References to it and everything inside are empty at once; the memory is freed after the frame.
    void destroy();
    void end() override;

    // The tree. A path names children of children: "Visual/Fog"; ".." is the parent.
    SceneObject* parent() const { return _parent; }
    const std::vector<SceneObject*>& children() const { return _children; }
    SceneObject& addChild(std::string name);
    SceneObject* child(std::string_view path);
    void setParent(SceneObject* parent, bool keepPlace = true);  // in the world; else its place in the parent stays
    int siblingIndex() const;
    void setSiblingIndex(int index);
    std::string path() const;

    // Components are enabled, and tick, while their object and all above it are active.
    bool active() const { return _active; }
    bool activeInHierarchy() const { return _activeInHierarchy; }
    void setActive(bool active);

    // The place: in the parent, or in the world. In the world of the interface one unit is one pixel.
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
    Rectangle* rectangle() const { return _rectangle; }      // of an interface element
    void setPlacer(Placer* placer) { _placer = placer; }     // it outlives this object
    void placeLater() { move(); }                            // its placer has another place for it

    // Components, by class or by interface.
    template <class T>
    T* get() const;
    template <class T>
    T* getAbove() const;  // here or in the nearest object above
    template <class T>
    T* getBelow(bool inactiveToo = true) const;  // here or below, depth first
    template <class T>
    std::vector<T*> allBelow(bool inactiveToo = true) const;
    template <class T, class Visit>
    void eachBelow(Visit visit) const {  // without a list; `visit` must not change the tree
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
    friend class Template;
    SceneObject(Scope& scope, std::string name, SceneObject* parent);  // silent until the template wakes it
    void addComponent(Component* component);
    void updateActive(bool parentActive);
    const SceneObject& placed() const {
        if (_placer) _placer->placeNow();
        return *this;
    }
    void placeChanged();
    void move();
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
    bool _isEnding = false;  // what it calls then may want to end it too
};

// What makes an object something. Derived classes override the hooks they need; registered with CONTENT, they are
// used by name in template files:
//
//     class GateView : public Component {
//         void Awake() override;                   // the template is complete, fields are filled
//     protected:
//         Ref<FogView> _fog;                       // "_fog": "Visual/Fog"
//         float _openSeconds = 1.5f;
//         Inject<ITimeService> _timeService;
//     };
//     CONTENT(GateView, _fog, _openSeconds)
class Component : public Living {
public:
    SceneObject& object() const { return *_object; }
    bool enabled() const { return _enabled; }
    void setEnabled(bool enabled);
    bool running() const { return _running; }                    // enabled, in an active object
    const ContentClass* contentClass() const { return _class; }  // of one made from a template

protected:
    virtual void Awake() {}  // once, when everything around it exists, also in an inactive object
    virtual void OnEnable() {}
    virtual void Start() {}      // once, before its first update
    virtual void Update();       // each frame while enabled
    virtual void LateUpdate();   // after animation
    virtual void OnDisable() {}  // also before it is destroyed

private:
    friend class SceneObject;
    friend class SceneUpdates;
    friend class Template;
    void setRunning(bool running);

    SceneObject* _object = nullptr;
    const ContentClass* _class = nullptr;
    bool _enabled = true, _running = false, _started = false;
    bool _updates = true, _updatesLate = true;  // until the hook turns out not to be overridden
};

// The topmost objects, in the order in which they were made.
const std::vector<SceneObject*>& sceneRoots();

// Fills the component's Inject members from the object's scope.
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
// Finds components anywhere, inactive ones included.
template <class T>
std::vector<T*> findAll() {
    std::vector<T*> all;
    for (SceneObject* root : sceneRoots()) root->eachBelow<T>([&](T* each) { all.push_back(each); });
    return all;
}
