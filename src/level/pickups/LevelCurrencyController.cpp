#include "level/pickups/LevelCurrencyController.h"

#include "abilities/api/HappyGoLucky.h"
#include "abilities/api/IAbilityService.h"
#include "analytics/api/TransactionAnalyticEvent.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/SaveMessages.h"
#include "core/util/Random.h"
#include "level/api/MarkerMessages.h"
#include "level/pickups/LevelCurrencyFactory.h"

LevelCurrencyController::LevelCurrencyController() {
    on([this](const SaveDataLoadedEvent&) { Listen(); });
}

void LevelCurrencyController::Listen() {
    on(&LevelCurrencyController::Spawn);
    on([this](const LevelCurrencyClaimedEvent& claim) { OnLevelCurrencyReleased(claim.id, claim.Position); });
    on([this](const MarkerDisplacedEvent& pushed) { CollectAt(pushed.Pos); });
    on([this](const OnMarkerPlacedByPlayerEvent& placed) { CollectAt(placed.PlacementPos); });
}

void LevelCurrencyController::Spawn(const SpawnLevelCurrencyEvent& spawn) {
    LevelCurrencyData& data = _factory->Data();
    std::vector<SpawnedLevelCurrencyData*> alike;
    for (const auto& record : data.LevelCurrencyDataList) {
        if (record->CurrencyType == spawn.CurrencyType) alike.push_back(record.get());
    }
    const int count = int(alike.size());
    const bool isFull = spawn.MaxTypeSpawns != 0 && count >= spawn.MaxTypeSpawns;
    if (count == 0 || !(spawn.ForceCombineWithExisting || isFull)) {
        return _factory->CreateLevelCurrencyInstance(data.AddLevelCurrency(
            LowestFreeId(data.LevelCurrencyDataList), spawn.CurrencyType, spawn.Amount, spawn.Pos, false));
    }

    SpawnedLevelCurrencyData& heap = *alike[size_t(GameRandom->NextInt(count))];
    heap.Amount += spawn.Amount;
    const LevelCurrencyInstance* pickup = _factory->WithId(heap.Id);
    if (pickup && pickup->Model) pickup->Model->UpdateAmount(heap.Amount);
}

void LevelCurrencyController::CollectAt(GridVector cell) {
    if (const LevelCurrencyInstance* pickup = _factory->At(cell))
        OnLevelCurrencyReleased(pickup->Id(), pickup->WorldPosition());
}

void LevelCurrencyController::OnLevelCurrencyReleased(int id, Vec3 worldPosition) {
    const auto record = RecordWithId(_factory->Data().LevelCurrencyDataList, id);
    if (!record) return;
    const CurrencyTypes currency = record->CurrencyType;
    publish(TransactionAnalyticEvent{.TransactionClassification = TransactionClassificationTypes::FromDestroyedObstacle,
                                     .ProductDetails = {.ProductRef = CurrencyAmounts(currency, record->Amount)}});
    _factory->RemoveLevelCurrencyInstance(id);

    // If the HappyGoLucky ability triggers, it grants the currency itself, with a bonus.
    const HappyGoLuckyTriggerContext context(worldPosition, record->Pos, currency, record->Amount);
    if (const auto lucky = _abilityService->TryTriggerAbility(typeid(HappyGoLuckyAbility), &context)) {
        return run(_abilityVisualiser->AssumeResponsibilityForResultAsync(
            *lucky, callback([this, currency] { CompleteCollection(currency); })));
    }
    publish(GrantCurrencyEvent{.Type = currency,
                               .Amount = record->Amount,
                               .ShowFlyout = true,
                               .Pos = worldPosition,
                               .CollectionMethod = CollectionMethodTypes::FromGround});
    CompleteCollection(currency);
}

void LevelCurrencyController::CompleteCollection(CurrencyTypes currency) {
    publish(OnLevelCurrencyCollectedEvent{currency});
    publish(SaveGameEvent{.HasPlayed = true, .Source = "OnLevelCurrencyReleased"});
}

// Removes each flag from the ground before granting it, so that no listener counts the flag twice.
void LevelCurrencyController::CollectAllFlagRewards() {
    std::vector<Saved<SpawnedLevelCurrencyData>> flags;
    for (const auto& pickup : _factory->Instances()) {
        if (pickup->CurrencyType() == CurrencyTypes::Flag) flags.push_back(pickup->StateData);
    }
    for (const auto& flag : flags) {
        _factory->RemoveLevelCurrencyInstance(flag->Id);
        publish(GrantCurrencyEvent{.Type = CurrencyTypes::Flag,
                                   .Amount = flag->Amount,
                                   .CollectionMethod = CollectionMethodTypes::FromGround});
        publish(OnLevelCurrencyCollectedEvent{CurrencyTypes::Flag});
    }
}
