#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"

class ConfigService;
class DynamicMonoManager;
class GateFactory;
class GateInstance;
class LevelGridState;
class LevelKit;
struct LevelStartedEvent;

// The fog that hides what lies beyond the last gate, floating views too, until all gates are open.
class FogService : public Living {
public:
    FogService();

    void PlaceFog();      // and let the views before it be seen
    void ForceHideFog();  // for the rest of the level

private:
    void OnLevelStarted(const LevelStartedEvent& level);
    Task<> LiftFog();
    const GateInstance* LastGate() const;  // null in a level without gates

    Inject<Scope> _scope;
    Inject<ConfigService> _configService;
    Inject<LevelKit> _levelKit;
    Inject<LevelGridState> _levelGridState;
    Inject<GateFactory> _gateFactory;
    Ref<DynamicMonoManager> _fog;  // none in a level without fog
};
