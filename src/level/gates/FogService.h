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

// Covers the land beyond the last gate with fog until all gates are open. Floating views in the fog are hidden too.
class FogService : public LivingObject {
public:
    FogService();

    void PlaceFog();      // Places the fog at the last gate, and hides the floating views beyond it.
    void ForceHideFog();  // Hides the fog for the rest of the level.

private:
    void OnLevelStarted(const LevelStartedEvent& level);
    Task<> LiftFog();
    const GateInstance* LastGate() const;  // Returns null in a level without gates.

    Inject<Scope> _scope;
    Inject<ConfigService> _configService;
    Inject<LevelKit> _levelKit;
    Inject<LevelGridState> _levelGridState;
    Inject<GateFactory> _gateFactory;
    Ref<DynamicMonoManager> _fog;  // null in a level without fog
};
