#pragma once
#include "engine/scene/scene.h"

// The component on the root object of each pooled instance. Finds the other components of the instance, and caches
// them. Models of level objects derive from it.
class DynamicMonoManager : public Component {
public:
    // Returns the first component of this class or interface on this object or its children, or null. Skips child
    // objects that have their own DynamicMonoManager.
    template <class T>
    T* GetReference() {
        return static_cast<T*>(find(typeName<T>(), [](Component* each) -> void* { return dynamic_cast<T*>(each); }));
    }
    template <class T>
    bool TryGetProxyReference(T*& reference) {
        return (reference = GetReference<T>());
    }

private:
    using Cast = void* (*)(Component* component);
    void* find(const void* type, Cast cast);
    static Component* search(const SceneObject& object, Cast cast);

    struct Found {
        const void* type;
        Ref<Component> component;
        void* as;
    };
    std::vector<Found> _found;
};
