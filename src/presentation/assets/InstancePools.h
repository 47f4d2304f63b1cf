#pragma once
#include <map>
#include <string>

#include "engine/base/task.h"
#include "engine/math/math.h"

class DynamicMonoManager;
class SceneObject;
class Scope;

// Holds the pools of one scope: instances of prefabs that wait, far below the play area, to be used again. The
// instances get their services from the scope, so all of them end with the scope, whatever their parent is.
class InstancePools : public LivingObject {
public:
    explicit InstancePools(Scope& scope) : _scope(scope) {}
    void end() override;

    const Scope& scope() const { return _scope; }

    // Returns an instance, or null if it cannot be made.
    DynamicMonoManager* take(const std::string& address, SceneObject* parent, Vec3 position);
    void add(const std::string& address, int count);
    void park(DynamicMonoManager& instance, bool atOnce);
    void clear();  // destroys all instances except those with a parent outside the pools

private:
    // Remembers how one object of an instance was when the instance was made; parking restores that state.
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
    Ref<SceneObject> _parent;  // holds all pools of this scope
    std::map<std::string, Pool> _pools;
    std::vector<Instance> _instances;
};
