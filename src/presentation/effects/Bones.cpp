#include "presentation/effects/Bones.h"

#include "engine/world/model_view.h"
#include "presentation/assets/DynamicMonoManager.h"

template <class Find>
static SceneObject* search(SceneObject& object, Find find) {
    if (SceneObject* found = find(object)) return found;
    for (SceneObject* child : object.children()) {
        if (child->get<DynamicMonoManager>()) continue;
        if (SceneObject* found = search(*child, find)) return found;
    }
    return nullptr;
}

SceneObject* FindBone(SceneObject& root, std::string_view name) {
    SceneObject* found = search(root, [name](SceneObject& each) { return each.name == name ? &each : nullptr; });
    if (found) return found;
    return search(root, [name](SceneObject& each) {
        auto* model = each.get<ModelView>();
        return model ? model->joint(name) : nullptr;
    });
}
