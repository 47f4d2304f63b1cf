#pragma once
#include "core/config/GenericMapping.h"
#include "engine/scene/scene.h"

using SceneObjects = std::vector<Ref<SceneObject>>;

// The scene objects that are shown for a key.
template <class Key>
using ToggleMapping = GenericMapping<Key, SceneObjects>;
using BoolStateToggleMapping = ToggleMapping<bool>;

// Hides the one and shows the other. What is in both stays on when it shall persist, else it goes off and on again.
void Toggle(const std::vector<const SceneObjects*>& hidden, const SceneObjects* shown, bool persistStates);

// Shows the objects of a key and hides those of the others. False when no mapping has the key: then nothing is shown.
template <class Key>
bool SetActiveToggle(const std::vector<ToggleMapping<Key>>& mappings, const Key& key, bool persistStates) {
    std::vector<const SceneObjects*> hidden;
    const SceneObjects* shown = nullptr;
    for (const auto& mapping : mappings) {
        // Of several with the key the first counts when things persist, else the last.
        if (mapping.key != key || (persistStates && shown)) {
            hidden.push_back(&mapping.value);
        } else {
            shown = &mapping.value;
        }
    }
    Toggle(hidden, shown, persistStates);
    return shown;
}
