#pragma once
#include "engine/base/ref.h"
#include "engine/data/fields.h"

class IncomeGeneratorInstance;

ENUM(IncomeGeneratorStates, Locked, Available, Active, ManualCollectable, Automated)

struct IncomeGeneratorStateChangedEvent {
    Ref<IncomeGeneratorInstance> incomeGeneratorInstance;
    IncomeGeneratorStates oldState{}, newState{};
};
struct IncomeGeneratorLoadedEvent {  // Sent when the building has got its saved state.
    Ref<IncomeGeneratorInstance> incomeGeneratorInstance;
};
struct IncomeGeneratorActivatableEvent {  // Sent when the building can be activated, as its obstacle is gone.
    Ref<IncomeGeneratorInstance> incomeGeneratorInstance;
};
struct IncomeGeneratorUnlockedEvent {  // Sent when the building was activated, and when a tester has set it back.
    Ref<IncomeGeneratorInstance> incomeGeneratorInstance;
};
struct IncomeGeneratorActivatedEvent {  // Sent after the player has activated the building and seen its rewards.
    Ref<IncomeGeneratorInstance> incomeGeneratorInstance;
};
struct IncomeGeneratorUpgradedEvent {
    Ref<IncomeGeneratorInstance> incomeGeneratorInstance;
    double upgradeCost = 0;
    int oldLevel = 0, newLevel = 0;
    bool hasReachedMilestone = false;
};
struct IncomeGeneratorUpgradeFailedEvent {  // Sent when the player cannot afford an upgrade.
    Ref<IncomeGeneratorInstance> incomeGeneratorInstance;
};
struct IncomeGeneratorAutomatedEvent {
    Ref<IncomeGeneratorInstance> incomeGeneratorInstance;
};
struct IncomeGeneratorResourceReadyEvent {  // Sent when a payout waits to be collected.
    Ref<IncomeGeneratorInstance> incomeGeneratorInstance;
};
struct IncomeGeneratorIncomeCritEvent {};

class IIncomeGeneratorInfoProvider;

struct TotalIncomePerSecondRefreshedEvent {
    double currentTotalIncomePerSecond = 0;  // the income of all automated buildings
};
struct GetIncomeGeneratorInfoProviderEvent {  // Sent when the buildings have got their saved states.
    IIncomeGeneratorInfoProvider* IncomeGeneratorInfoProvider = nullptr;
};
