#pragma once
#include "engine/scene/scene.h"

// Stands on the topmost object of each instance that AddressableFactory hands out; the views of level objects derive
// from it. It finds the other components of its instance, and remembers them.
class DynamicMonoManager : public Component {
public:
    // Finds a component by its class or interface, on this object or below; null if there is none. Child objects with a
    // DynamicMonoManager of their own are left out.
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
