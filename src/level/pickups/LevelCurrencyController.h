#pragma once
#include "core/types/CurrencyTypes.h"
#include "core/types/GridVector.h"
#include "engine/base/scope.h"

class IAbilityService;
class IAbilityVisualiser;
class LevelCurrencyFactory;
struct SpawnLevelCurrencyEvent;

// Spawns currency on the ground, and grants it when the player taps it or a marker (such as a worker) lands on it.
class LevelCurrencyController : public LivingObject {
public:
    LevelCurrencyController();

    void CollectAllFlagRewards();  // Call this before the player leaves the level.

private:
    void Listen();
    void Spawn(const SpawnLevelCurrencyEvent& spawn);
    void CollectAt(GridVector cell);
    void OnLevelCurrencyReleased(int id, Vec3 worldPosition);
    void CompleteCollection(CurrencyTypes currency);

    Inject<LevelCurrencyFactory> _factory;
    Inject<IAbilityService> _abilityService;
    Inject<IAbilityVisualiser> _abilityVisualiser;
};
