#pragma once
#include "engine/base/ref.h"
#include "engine/data/fields.h"

class IncomeGeneratorInstance;

ENUM(IncomeGeneratorStates, Locked, Available, Active, ManualCollectable, Automated)

struct IncomeGeneratorStateChangedEvent {
    Ref<IncomeGeneratorInstance> incomeGeneratorInstance;
    IncomeGeneratorStates oldState{}, newState{};
};
struct IncomeGeneratorLoadedEvent {  // it is in the state that the save gives it
    Ref<IncomeGeneratorInstance> incomeGeneratorInstance;
};
struct IncomeGeneratorActivatableEvent {  // what stood on it is gone
    Ref<IncomeGeneratorInstance> incomeGeneratorInstance;
};
struct IncomeGeneratorUnlockedEvent {  // it was activated, or a tester has set it back
    Ref<IncomeGeneratorInstance> incomeGeneratorInstance;
};
struct IncomeGeneratorActivatedEvent {  // by the player, who has seen its rewards
    Ref<IncomeGeneratorInstance> incomeGeneratorInstance;
};
struct IncomeGeneratorUpgradedEvent {
    Ref<IncomeGeneratorInstance> incomeGeneratorInstance;
    double upgradeCost = 0;
    int oldLevel = 0, newLevel = 0;
    bool hasReachedMilestone = false;
};
struct IncomeGeneratorUpgradeFailedEvent {  // the player cannot afford it
    Ref<IncomeGeneratorInstance> incomeGeneratorInstance;
};
struct IncomeGeneratorAutomatedEvent {
    Ref<IncomeGeneratorInstance> incomeGeneratorInstance;
};
struct IncomeGeneratorResourceReadyEvent {  // waits to be collected
    Ref<IncomeGeneratorInstance> incomeGeneratorInstance;
};
struct IncomeGeneratorIncomeCritEvent {};

class IIncomeGeneratorInfoProvider;

struct TotalIncomePerSecondRefreshedEvent {
    double currentTotalIncomePerSecond = 0;  // of automated ones
};
struct GetIncomeGeneratorInfoProviderEvent {  // once they are known, for views that nobody injects into
    IIncomeGeneratorInfoProvider* IncomeGeneratorInfoProvider = nullptr;
};
