#pragma once
#include "core/time/TimeSpan.h"
#include "engine/base/scope.h"

class ActiveCampaign;
class BattlePassService;
class DareDirisFactory;
class IGridStateInfoProvider;
class ITimeService;

// Brings the golden bombs (dare diris) of the battle pass. The player can call a bomb when the cool-down is over. This
// needs premium or a reduction, which a reward grants for some minutes. With both, the cool-down is shorter.
class GoldenDareDiriSpawner : public LivingObject {
public:
    GoldenDareDiriSpawner();
    bool HasDareDiris() const;
    TimeSpan DareDiriReductionRemaining() const;
    bool IsDareDiriBoosted() const;
    float DareDiriProgress() const;  // the share of the cool-down that has passed; 1 when a dare diri is ready
    TimeSpan DareDiriCooldownRemaining() const;
    void SpawnDareDiri();
    void GainDareDiriReduction(float minutes);  // adds to the minutes that are left

private:
    TimeSpan Cooldown() const;

    Inject<BattlePassService> _pass;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ITimeService> _timeService;
    Inject<IGridStateInfoProvider> _gridStateInfoProvider;
    Inject<DareDirisFactory> _dareDirisFactory;
};
