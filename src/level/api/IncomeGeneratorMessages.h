#pragma once
#include "engine/base/ref.h"
#include "engine/data/fields.h"

class IncomeGeneratorInstance;

ENUM(IncomeGeneratorStates, Locked, Available, Active, ManualCollectable, Automated)

struct IncomeGeneratorStateChangedEvent {
    Ref<IncomeGeneratorInstance> incomeGeneratorInstance;
    IncomeGeneratorStates oldState{}, newState{};
};
struct IncomeGeneratorLoadedEvent {  // Sent when the building's saved state has been loaded.
    Ref<IncomeGeneratorInstance> incomeGeneratorInstance;
};
// Sent when the building's obstacle is gone and the player can activate the building.
struct IncomeGeneratorActivatableEvent {
    Ref<IncomeGeneratorInstance> incomeGeneratorInstance;
};
struct IncomeGeneratorUnlockedEvent {  // Sent when the building is activated, and when a debug command resets it.
    Ref<IncomeGeneratorInstance> incomeGeneratorInstance;
};
struct IncomeGeneratorActivatedEvent {  // Sent after the reward screens of an activation, to trigger abilities.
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
struct IncomeGeneratorResourceReadyEvent {  // Sent when a payout is ready to be collected.
    Ref<IncomeGeneratorInstance> incomeGeneratorInstance;
};
struct IncomeGeneratorIncomeCritEvent {};

class IIncomeGeneratorInfoProvider;

struct TotalIncomePerSecondRefreshedEvent {
    double currentTotalIncomePerSecond = 0;  // the income of all automated buildings
};
struct GetIncomeGeneratorInfoProviderEvent {  // Sent when the saved states of all buildings have been loaded.
    IIncomeGeneratorInfoProvider* IncomeGeneratorInfoProvider = nullptr;
};
