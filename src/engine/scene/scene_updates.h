#pragma once
#include <vector>

class Component;
class SceneObject;

// Updates a game's components in each frame, and frees its destroyed objects.
class SceneUpdates {
public:
    SceneUpdates() = default;
    ~SceneUpdates() { freeDestroyed(); }
    void add(Component* component);
    void remove(Component* component);
    void update();
    void lateUpdate();
    void freeLater(SceneObject* object) { _destroyed.push_back(object); }
    void freeDestroyed();

    std::vector<SceneObject*> roots;

private:
    using List = std::vector<Component*>;  // removed components leave a null entry until the next update
    List _starting, _updating, _updatingLate;
    std::vector<SceneObject*> _destroyed;
};
