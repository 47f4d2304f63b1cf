#pragma once
#include <vector>

class Component;
class SceneObject;

// The components that are updated in each frame, and the objects that wait to be freed. There is one for each game.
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
    using List = std::vector<Component*>;  // removed components leave an empty place until the next frame
    List _starting, _updating, _updatingLate;
    std::vector<SceneObject*> _destroyed;
};
