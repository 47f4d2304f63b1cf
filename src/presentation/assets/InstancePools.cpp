#include "presentation/assets/InstancePools.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "engine/scene/prefab.h"
#include "presentation/assets/DynamicMonoManager.h"

static constexpr Vec3 poolsPlace{0, -3000, 0};

void InstancePools::end() {
    if (ended()) return;
    // Destroying an instance may return others, which can extend this list.
    for (size_t i = 0; i < _instances.size(); ++i) {
        if (_instances[i].manager) _instances[i].manager->object().destroy();
    }
    LivingObject::end();
}

SceneObject& InstancePools::parent() {
    if (!_parent) {
        _parent = new SceneObject(_scope, "PooledParent");
        _parent->setLocalPosition(poolsPlace);
    }
    return *_parent;
}

InstancePools::Pool& InstancePools::pool(const std::string& address) {
    Pool& pool = _pools[address];
    if (!pool.holder) pool = {&parent().addChild(nameIn(address)), {}};
    return pool;
}

InstancePools::Instance* InstancePools::find(const DynamicMonoManager& manager) {
    for (Instance& instance : _instances) {
        if (instance.manager == &manager) return &instance;
    }
    return nullptr;
}

// Spawns an instance under an inactive parent, so that it does not appear before it is in position.
InstancePools::Instance* InstancePools::make(const std::string& address) {
    if (!prefabAt(address).isObject()) return nullptr;
    SceneObject& cradle = pool(address).holder->addChild("New");
    cradle.setActive(false);
    Instance instance{.address = address};
    try {
        SceneObject& object = spawn(address, _scope, &cradle);
        object.name = nameIn(address);
        object.setActive(false);
        auto* manager = object.get<DynamicMonoManager>();
        instance.manager = manager ? manager : &object.add<DynamicMonoManager>();
        object.setParent(cradle.parent(), false);
    } catch (const std::exception& error) {
        logError("AddressableFactory Spawning error {}", error.what());
    }
    cradle.destroy();
    if (!instance.manager) return nullptr;

    std::vector<SceneObject*> all{&instance.manager->object()};
    for (size_t i = 0; i < all.size(); ++i) {
        const SceneObject& each = *all[i];
        instance.rest.push_back({all[i], each.localPosition(), each.localScale(), each.localRotation(), each.active()});
        all.insert(all.end(), each.children().begin(), each.children().end());
    }
    std::erase_if(_instances, [](const Instance& each) { return !each.manager; });
    _instances.push_back(std::move(instance));
    return &_instances.back();
}

DynamicMonoManager* InstancePools::take(const std::string& address, SceneObject* parent, Vec3 position) {
    Pool& pool = this->pool(address);
    Instance* instance = nullptr;
    while (!instance && !pool.parked.empty()) {
        if (pool.parked.back()) instance = find(*pool.parked.back());
        pool.parked.pop_back();
    }
    if (!instance) instance = make(address);
    if (!instance) return nullptr;
    instance->parked = false;
    DynamicMonoManager& manager = *instance->manager;
    manager.object().setParent(parent ? parent : pool.holder.get());
    manager.object().setPosition(position);
    manager.object().setActive(true);
    return &manager;
}

void InstancePools::add(const std::string& address, int count) {
    for (int i = 0; i < count; ++i) {
        if (Instance* instance = make(address)) finishParking(*instance);
    }
}

void InstancePools::park(DynamicMonoManager& manager, bool atOnce) {
    Instance* instance = find(manager);
    if (!instance) {  // The instance came with a level or panel, not from a pool.
        _instances.push_back({&manager, manager.object().name, {}, false});
        instance = &_instances.back();
    }
    if (instance->parked) return;
    instance->parked = true;
    const SceneObject* parent = manager.object().parent();
    const bool parentRests = parent && !parent->activeInHierarchy();
    const Ref<DynamicMonoManager> kept = &manager;
    manager.object().setActive(false);  // may return other instances, which can invalidate `instance`
    if (parentRests && !atOnce) {
        run(parkNextFrame(kept));
    } else if (kept) {
        finishParking(*find(manager));
    }
}

Task<> InstancePools::parkNextFrame(Ref<DynamicMonoManager> manager) {
    co_await nextFrame();
    if (manager) finishParking(*find(*manager));
}

void InstancePools::finishParking(Instance& instance) {
    Pool& pool = this->pool(instance.address);
    SceneObject& object = instance.manager->object();
    object.setParent(pool.holder.get(), false);
    for (const Rest& rest : instance.rest) {
        if (!rest.object) continue;
        rest.object->setLocalPosition(rest.position);
        rest.object->setLocalRotation(rest.rotation);
        rest.object->setLocalScale(rest.scale);
        if (rest.object != &object) rest.object->setActive(rest.active);
    }
    object.setLocalPosition({});
    instance.parked = true;
    pool.parked.push_back(instance.manager);
}

void InstancePools::clear() {
    if (_parent) _parent->destroy();
    _pools.clear();
}
