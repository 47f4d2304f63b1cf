#pragma once
#include "engine/scene.h"

// Objects of one kind that are hidden while nobody uses them, and never destroyed.
template <class T>
struct FlyOutPool {
    std::vector<Ref<T>> available, active;
};

// One of them, for as long as this exists.
template <class T>
class PooledFlyOut {
public:
    PooledFlyOut() = default;
    explicit PooledFlyOut(FlyOutPool<T>& pool) : _instance(pool.available.back()), _pool(&pool) {
        pool.available.pop_back();
        pool.active.push_back(_instance);
    }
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
        std::erase(_pool->active, _instance);
        _pool->available.push_back(_instance);
        _pool = nullptr;
    }
    T* operator->() const { return _instance.get(); }
    explicit operator bool() const { return _pool && _instance; }

private:
    Ref<T> _instance;
    FlyOutPool<T>* _pool = nullptr;  // lives as long as its objects
};
