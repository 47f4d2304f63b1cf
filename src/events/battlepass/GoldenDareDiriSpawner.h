#pragma once
#include "core/time/TimeSpan.h"
#include "engine/base/scope.h"

class ActiveCampaign;
class BattlePassService;
class DareDirisFactory;
class IGridStateInfoProvider;
class ITimeService;

// Spawns the golden bombs (dare diris) of the battle pass. The player can call one after each cooldown. This requires a
// premium pass, or a reward that allows it for some minutes (a "reduction"). With both, the cooldown is shorter.
class GoldenDareDiriSpawner : public LivingObject {
public:
    GoldenDareDiriSpawner();
    bool HasDareDiris() const;
    TimeSpan DareDiriReductionRemaining() const;
    bool IsDareDiriBoosted() const;
    float DareDiriProgress() const;  // the elapsed fraction of the cooldown; 1 when a bomb is ready
    TimeSpan DareDiriCooldownRemaining() const;
    void SpawnDareDiri();
    void GainDareDiriReduction(float minutes);  // adds to DareDiriReductionRemaining

private:
    TimeSpan Cooldown() const;

    Inject<BattlePassService> _pass;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ITimeService> _timeService;
    Inject<IGridStateInfoProvider> _gridStateInfoProvider;
    Inject<DareDirisFactory> _dareDirisFactory;
};
