#pragma once
#include <map>
#include <string>

#include "engine/base/task.h"
#include "engine/math/math.h"

class DynamicMonoManager;
class SceneObject;
class Scope;

// The prefab pools of one scope. Unused instances are parked far below the play area. Instances get their services from
// the scope, so all of them are destroyed with it, whatever their parent is.
class InstancePools : public LivingObject {
public:
    explicit InstancePools(Scope& scope) : _scope(scope) {}
    void end() override;

    const Scope& scope() const { return _scope; }

    // Returns an instance, or null if the prefab cannot be spawned.
    DynamicMonoManager* take(const std::string& address, SceneObject* parent, Vec3 position);
    void add(const std::string& address, int count);
    void park(DynamicMonoManager& instance, bool atOnce);
    void clear();  // destroys all instances except those with a parent outside the pools

private:
    // The initial state of one object in an instance. Parking the instance restores it.
    struct Rest {
        Ref<SceneObject> object;
        Vec3 position, scale;
        Quat rotation;
        bool active;
    };
    struct Instance {
        Ref<DynamicMonoManager> manager;
        std::string address;
        std::vector<Rest> rest;
        bool parked = false;
    };
    struct Pool {
        Ref<SceneObject> holder;
        std::vector<Ref<DynamicMonoManager>> parked;
    };

    SceneObject& parent();
    Pool& pool(const std::string& address);
    Instance* make(const std::string& address);
    Instance* find(const DynamicMonoManager& manager);
    Task<> parkNextFrame(Ref<DynamicMonoManager> instance);
    void finishParking(Instance& instance);

    Scope& _scope;
    Ref<SceneObject> _parent;  // the parent object of all pools in this scope
    std::map<std::string, Pool> _pools;
    std::vector<Instance> _instances;
};
