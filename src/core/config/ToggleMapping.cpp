#include "core/config/ToggleMapping.h"

#include <algorithm>

void Toggle(const std::vector<const SceneObjects*>& hidden, const SceneObjects* shown, bool persistStates) {
    const auto persists = [&](const Ref<SceneObject>& object) {
        return persistStates && shown && std::find(shown->begin(), shown->end(), object) != shown->end();
    };
    for (const SceneObjects* objects : hidden) {
        for (const Ref<SceneObject>& object : *objects) {
            if (object && !persists(object)) object->setActive(false);
        }
    }
    if (!shown) return;
    for (const Ref<SceneObject>& object : *shown) {
        if (object) object->setActive(true);
    }
}
