#pragma once
#include <utility>

#include "presentation/assets/AddressableFactory.h"

// Owns a pooled instance. Returns it to its pool on destruction, or when another instance is assigned.
//     const PooledInstance crate(AddressableFactory::GetPooledAsset("objects/Crate", *_scope));
class PooledInstance {
public:
    PooledInstance() = default;
    explicit PooledInstance(DynamicMonoManager* instance) : _instance(instance) {}
    PooledInstance(PooledInstance&& other) noexcept : _instance(std::exchange(other._instance, nullptr)) {}
    PooledInstance& operator=(PooledInstance other) noexcept {
        std::swap(_instance, other._instance);
        return *this;
    }
    ~PooledInstance() { AddressableFactory::ReturnPooledAsset(_instance.get()); }

    explicit operator bool() const { return bool(_instance); }
    DynamicMonoManager* operator->() const { return &*_instance; }
    DynamicMonoManager* get() const { return _instance.get(); }

private:
    Ref<DynamicMonoManager> _instance;
};
