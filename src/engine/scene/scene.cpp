#include "engine/scene/scene.h"

#include <algorithm>
#include <utility>

#include "engine/base/attempt.h"
#include "engine/base/error.h"
#include "engine/base/scope.h"
#include "engine/base/scoped_flag.h"
#include "engine/canvas/rectangle.h"
#include "engine/scene/scene_updates.h"

// Removes an item from a list. Searches from the back, where the short-lived items are.
template <class T>
static void removeOne(std::vector<T*>& list, T* item) {
    const auto found = std::find(list.rbegin(), list.rend(), item);
    if (found != list.rend()) list.erase(std::next(found).base());
}

SceneObject::SceneObject(Scope& scope, std::string name) : SceneObject(scope, std::move(name), nullptr) {
    _activeInHierarchy = _awake = true;
}

SceneObject::SceneObject(Scope& scope, std::string name, SceneObject* parent)
    : name(std::move(name)), _scope(scope), _parent(parent) {
    if (parent) {
        parent->_children.push_back(this);
    } else {
        scope.own(this);
        Game::current().sceneUpdates().roots.push_back(this);
    }
    _moved = true;
}

SceneObject::~SceneObject() {
    SceneObject::end();
    if (!_parent) removeOne(Game::current().sceneUpdates().roots, this);
    for (size_t i = _children.size(); i-- > 0;) delete _children[i];
    for (size_t i = _components.size(); i-- > 0;) delete _components[i];
}

void SceneObject::end() {
    if (ended() || _isEnding) return;
    const ScopedFlag ending(_isEnding);
    updateActive(false);  // calls the OnDisable hooks while everything still exists
    // Coroutines that end here may remove children, so start over if the current child is no longer at its index.
    for (size_t i = 0; i < _children.size();) {
        SceneObject* child = _children[i];
        child->end();
        i = i < _children.size() && _children[i] == child ? i + 1 : 0;
    }
    for (Component* component : _components) component->end();
    LivingObject::end();
}

void SceneObject::destroy() {
    if (ended() || _isEnding) return;
    end();
    if (_parent) {
        removeOne(_parent->_children, this);
        _parent = nullptr;
    } else {
        _scope.disown(this);
        removeOne(Game::current().sceneUpdates().roots, this);
    }
    Game::current().sceneUpdates().freeLater(this);
}

const std::vector<SceneObject*>& sceneRoots() { return Game::current().sceneUpdates().roots; }

SceneObject& SceneObject::addChild(std::string name) {
    auto* child = new SceneObject(_scope, std::move(name), this);
    child->_awake = true;
    child->_activeInHierarchy = _activeInHierarchy;
    if (Rectangle::isNeeded(*child)) child->add<Rectangle>();
    return *child;
}

SceneObject* SceneObject::child(std::string_view path) {
    SceneObject* object = this;
    while (object && !path.empty()) {
        const size_t slash = path.find('/');
        const std::string_view step = path.substr(0, slash);
        path = slash == path.npos ? "" : path.substr(slash + 1);
        if (step == "..") {
            object = object->_parent;
        } else if (!step.empty() && step != ".") {
            const auto& all = object->_children;
            const auto found =
                std::find_if(all.begin(), all.end(), [&](SceneObject* each) { return each->name == step; });
            object = found == all.end() ? nullptr : *found;
        }
    }
    return object;
}

void SceneObject::setParent(SceneObject* parent, bool keepPlace) {
    if (parent == _parent) return;
    for (SceneObject* above = parent; above; above = above->_parent) {
        if (above == this) throw Error("{} cannot be put into itself", path());
    }
    const Matrix before = toWorld();
    const Quat rotationBefore = rotation();
    if (_rectangle) _rectangle->changed();
    auto& roots = Game::current().sceneUpdates().roots;
    if (_parent) {
        removeOne(_parent->_children, this);
    } else {
        _scope.disown(this);
        removeOne(roots, this);
    }
    _parent = parent;
    if (parent) {
        parent->_children.push_back(this);
    } else {
        _scope.own(this);
        roots.push_back(this);
    }
    placeChanged();
    if (_rectangle) _rectangle->place();
    if (keepPlace) {
        const auto scaleOf = [](const Matrix& place) {
            return Vec3{length(place.x), length(place.y), length(place.z)};
        };
        const Vec3 own = scaleOf(before), outer = parent ? scaleOf(parent->toWorld()) : Vec3{1, 1, 1};
        const auto share = [](float size, float of) { return of > 0 ? size / of : 1; };
        setLocalScale({share(own.x, outer.x), share(own.y, outer.y), share(own.z, outer.z)});
        setRotation(rotationBefore);
        setPosition(before.at);
    }
    if (_awake) updateActive(!parent || parent->_activeInHierarchy);
}

int SceneObject::siblingIndex() const {
    const auto& siblings = _parent ? _parent->_children : sceneRoots();
    return int(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void SceneObject::setSiblingIndex(int index) {
    auto& siblings = _parent ? _parent->_children : Game::current().sceneUpdates().roots;
    removeOne(siblings, this);
    siblings.insert(siblings.begin() + clamp(index, 0, int(siblings.size())), this);
    placeChanged();  // UI elements are drawn in tree order, so they must be redrawn
}

std::string SceneObject::path() const { return _parent ? _parent->path() + "/" + name : name; }

void SceneObject::setActive(bool active) {
    _active = active;
    if (_awake) updateActive(!_parent || _parent->_activeInHierarchy);
}

void SceneObject::updateActive(bool parentActive) {
    const bool active = parentActive && _active;
    if (active == _activeInHierarchy) return;
    _activeInHierarchy = active;
    // Hooks may add components, which are activated immediately and need not be visited here. They may also toggle this
    // object again.
    for (size_t i = 0, count = _components.size(); i < count; ++i) {
        _components[i]->setRunning(_activeInHierarchy && _components[i]->_enabled);
    }
    // Hooks may also remove and reorder children, so repeat the loop until all children are up to date.
    for (bool anyChanged = true; anyChanged;) {
        anyChanged = false;
        for (size_t i = 0; i < _children.size(); ++i) {
            SceneObject& child = *_children[i];
            if (child.ended() || child._activeInHierarchy == (_activeInHierarchy && child._active)) continue;
            child.updateActive(_activeInHierarchy);
            anyChanged = true;
        }
    }
}

void SceneObject::setLocalPosition(Vec3 position) {
    if (position == _position) return;
    _position = position;
    if (_rectangle) _rectangle->placedByHand(position);
    placeChanged();
}
void SceneObject::setLocalRotation(const Quat& rotation) {
    if (rotation == _rotation) return;
    _rotation = rotation;
    placeChanged();
}
void SceneObject::setLocalScale(Vec3 scale) {
    if (scale == _scale) return;
    _scale = scale;
    placeChanged();
}
Quat SceneObject::rotation() const { return _parent ? _parent->rotation() * localRotation() : localRotation(); }
void SceneObject::setPosition(Vec3 position) {
    setLocalPosition(_parent ? _parent->toWorld().inverse().point(position) : position);
}
void SceneObject::setRotation(const Quat& rotation) {
    setLocalRotation(_parent ? _parent->rotation().inverse() * rotation : rotation);
}

void SceneObject::placeChanged() {
    if (_rectangle) _rectangle->changed();
    invalidateToWorld();
}

void SceneObject::invalidateToWorld() {
    _moved = true;
    ++_placeVersion;
    for (SceneObject* child : _children) child->invalidateToWorld();
}

const Matrix& SceneObject::toWorld() const {
    if (_moved) {
        placed();
        _toWorld = Matrix::of(_position, _rotation, _scale);
        if (_parent) _toWorld = _parent->toWorld() * _toWorld;
        _moved = false;
    }
    return _toWorld;
}

void SceneObject::addComponent(Component* component) {
    component->_object = this;
    auto* rectangle = dynamic_cast<Rectangle*>(component);
    if (rectangle) _rectangle = rectangle;
    _components.push_back(component);
    if (!_awake) return;
    component->Awake();
    component->setRunning(_activeInHierarchy && component->_enabled);
}

Component* makeComponent(SceneObject& object, Component* (*make)()) {
    const Scope::Injecting injecting(object.scope());
    return make();
}

void Component::setEnabled(bool enabled) {
    _enabled = enabled;
    if (_object->_awake) setRunning(enabled && _object->_activeInHierarchy);
}

void Component::setRunning(bool running) {
    if (running == _running || ended()) return;
    _running = running;
    SceneUpdates& updates = Game::current().sceneUpdates();
    if (running)
        updates.add(this);
    else
        updates.remove(this);
    // Log exceptions instead of passing them on, so that the hooks of the other components are still called.
    attempt([&] { running ? OnEnable() : OnDisable(); },
            [this](const std::exception& error) { logException(error, _object->path()); });
}

// These defaults run if a class does not override the hook. They exclude the component from further calls of that hook.
void Component::Update() { _updates = false; }
void Component::LateUpdate() { _updatesLate = false; }

void SceneUpdates::add(Component* component) {
    if (!component->_started) _starting.push_back(component);
    if (component->_updates) _updating.push_back(component);
    if (component->_updatesLate) _updatingLate.push_back(component);
}

void SceneUpdates::remove(Component* component) {
    for (List* list : {&_starting, &_updating, &_updatingLate}) {
        const auto found = std::find(list->rbegin(), list->rend(), component);
        if (found != list->rend()) *found = nullptr;
    }
}

// Calls a hook of each component that was in the list at the start. Removes the component if the hook returns false. An
// exception is logged, and the other components are still called.
template <class Hook>
static void callEach(std::vector<Component*>& list, Hook hook) {
    const size_t count = list.size();
    bool gaps = false;
    for (size_t i = 0; i < count; ++i) {
        try {
            for (; i < count; ++i) {
                if (list[i] && !hook(*list[i])) list[i] = nullptr;
                gaps |= !list[i];
            }
        } catch (const std::exception& error) {
            logException(error, list[i] ? list[i]->object().path() : "scene");
        }
    }
    if (gaps) std::erase(list, nullptr);
}

void SceneUpdates::update() {
    while (!_starting.empty()) {  // a Start hook may enable other components, which must also start before they update
        callEach(_starting, [](Component& component) {
            const bool isFirst = !std::exchange(component._started, true);  // false if Start threw last time
            if (isFirst) component.Start();
            return false;
        });
    }
    callEach(_updating, [](Component& component) {
        component.Update();
        return component._updates;
    });
}

void SceneUpdates::lateUpdate() {
    callEach(_updatingLate, [](Component& component) {
        component.LateUpdate();
        return component._updatesLate;
    });
}

void SceneUpdates::freeDestroyed() {
    while (!_destroyed.empty()) {
        const auto destroyed = std::exchange(_destroyed, {});
        for (SceneObject* object : destroyed) delete object;
    }
}
