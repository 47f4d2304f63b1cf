#include "presentation/assets/DynamicMonoManager.h"

CONTENT(DynamicMonoManager)

void* DynamicMonoManager::find(const void* type, Cast cast) {
    std::erase_if(_found, [](const Found& each) { return !each.component; });
    for (const Found& each : _found) {
        if (each.type == type) return each.as;
    }
    Component* component = search(object(), cast);
    if (!component) return nullptr;
    if (_found.empty()) _found.reserve(8);  // This is enough for most instances.
    return _found.emplace_back(type, component, cast(component)).as;
}

Component* DynamicMonoManager::search(const SceneObject& object, Cast cast) {
    for (Component* each : object.components()) {
        if (cast(each)) return each;
    }
    for (const SceneObject* child : object.children()) {
        if (child->get<DynamicMonoManager>()) continue;
        if (Component* found = search(*child, cast)) return found;
    }
    return nullptr;
}
