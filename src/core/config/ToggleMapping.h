#pragma once
#include "core/config/GenericMapping.h"
#include "engine/scene/scene.h"

using SceneObjects = std::vector<Ref<SceneObject>>;

// The scene objects to show for a key.
template <class Key>
using ToggleMapping = GenericMapping<Key, SceneObjects>;
using BoolStateToggleMapping = ToggleMapping<bool>;

// Deactivates the objects in `hidden`, then activates those in `shown`. With `persistStates`, objects that are in both
// are not deactivated first.
void Toggle(const std::vector<const SceneObjects*>& hidden, const SceneObjects* shown, bool persistStates);

// Shows the objects of this key and hides the objects of all other keys. Returns false if no mapping has the key; all
// objects are then hidden.
template <class Key>
bool SetActiveToggle(const std::vector<ToggleMapping<Key>>& mappings, const Key& key, bool persistStates) {
    std::vector<const SceneObjects*> hidden;
    const SceneObjects* shown = nullptr;
    for (const auto& mapping : mappings) {
        // If several mappings have the key, the first one wins with `persistStates`, and the last one without it.
        if (mapping.key != key || (persistStates && shown)) {
            hidden.push_back(&mapping.value);
        } else {
            shown = &mapping.value;
        }
    }
    Toggle(hidden, shown, persistStates);
    return shown;
}
