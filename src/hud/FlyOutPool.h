#pragma once
#include "engine/scene/scene.h"

// A pool of hidden fly-out elements, all from the same prefab.
template <class T>
using FlyOutPool = std::vector<Ref<T>>;

// Owns an element taken from a pool. The destructor returns the element to the pool.
template <class T>
class PooledFlyOut {
public:
    PooledFlyOut() = default;
    explicit PooledFlyOut(FlyOutPool<T>& pool) : _instance(pool.back()), _pool(&pool) { pool.pop_back(); }
    PooledFlyOut(PooledFlyOut&& other) noexcept : _instance(other._instance), _pool(other._pool) {
        other._pool = nullptr;
    }
    PooledFlyOut& operator=(PooledFlyOut other) noexcept {
        std::swap(_instance, other._instance);
        std::swap(_pool, other._pool);
        return *this;
    }
    ~PooledFlyOut() { Dispose(); }

    void Dispose() {
        if (!_pool || !_instance) return;
        _instance->object().setActive(false);
        _pool->push_back(_instance);
        _pool = nullptr;
    }
    T* operator->() const { return _instance.get(); }
    explicit operator bool() const { return _pool && _instance; }

private:
    Ref<T> _instance;
    FlyOutPool<T>* _pool = nullptr;  // the element's pool; valid for as long as the element exists
};
