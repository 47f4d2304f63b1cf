#include "level/gates/GateController.h"

#include <algorithm>

#include "core/config/ActiveCampaign.h"
#include "core/save/CampaignProgress.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/PlayerCurrencies.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/ObstacleSetData.h"
#include "core/save/data/PickupData.h"
#include "core/util/Numbers.h"
#include "events/api/ILTEFlagTotals.h"
#include "level/api/ActivationMessages.h"
#include "level/api/GlobalActivationEvent.h"
#include "level/api/ObstacleMessages.h"
#include "level/buildings/IIncomeGeneratorInfoProvider.h"
#include "level/gates/GateFactory.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/obstacles/ObstacleFactory.h"
#include "presentation/api/CelebrationMessages.h"

GateController::GateController() {
    on([this](const GetSaveDataEvent& sections) {
        _stateData = sections.GetSaveData<GateData>();
        _onTheGround = sections.GetSaveData<LevelCurrencyData>();
    });
    on([this](const SaveDataLoadedEvent&) { OpenSavedGates(); });
    on(&GateController::OnObstacleComplete);
    on([this](const ActivationFromUiEvent& request) {
        using enum ActivationObjectTypes;
        if (request.ObjectType == Checkpoint || request.ObjectType == Gate) TryOpenGate(request.ObjectIdPos, true);
    });
    on([this](const GlobalActivationEvent&) { OpenReadyGates(); });
    on([this](const PlayEndLevelCelebrationEvent&) {
        if (GateInstance* gate = _gates->FinalGate()) gate->TriggerCelebrationParticle();
    });
}

GateNeed GateController::WhatIsMissing(GridVector pos) const {
    const GateInstance* gate = TryGetGate(pos);
    if (!gate || !gate->ReadyToOpen()) return {GateNeed::ToBeDugOut};
    if (!_unlockInfoProvider->CanUnlockGateAtDistance(pos.z)) return {GateNeed::Buildings};
    if (!gate->IsFinalGate()) return {};
    if (const GateNeed flags = MissingFlags(); flags.What) return flags;
    return {_campaignProgress->IsInLastLevel() ? GateNeed::NextLevel : GateNeed::Nothing};
}

GateNeed GateController::MissingFlags() const {
    if (!_activeCampaign->IsEvent()) return {};
    double found = _currencies->GetCurrency(CurrencyTypes::Flag);
    for (const auto& pickup : _onTheGround->LevelCurrencyDataList) {
        if (pickup->CurrencyType == CurrencyTypes::Flag) found += pickup->Amount;
    }
    const int needed = _flagTotals->GetTotalFlagInLevel() + _flagTotals->GetTotalFlagsInPreviousLevels();
    // Only wait for missing flags while there are any left to dig out: an update may have added a flag where the player
    // has already dug.
    const bool isOneLeft = std::ranges::count(_obstacles->RemainingObstaclesByList(), ObstacleRewardTypes::Flag,
                                              &ObstacleInstance::RewardType) > 0;
    return {found < needed && isOneLeft ? GateNeed::Flags : GateNeed::Nothing, Truncate<int>(found), needed};
}

GateInstance* GateController::TryGetGate(GridVector pos) const {
    for (const auto& gate : _gates->Gates()) {
        if (gate->IdPos().z == pos.z) return gate.get();
    }
    return nullptr;
}

// A checkpoint opens only once. The final gate can be opened again until the player has left the level. Gates that are
// open in the save are reopened without a transition, even if a new map has another building before them.
void GateController::TryOpenGate(GridVector pos, bool playTransition) {
    GateInstance* gate = TryGetGate(pos);
    if (!gate || (gate->Opened() && !gate->IsFinalGate())) return;
    if (playTransition && !_unlockInfoProvider->CanUnlockGateAtDistance(pos.z)) return;
    if (!gate->Opened()) _gridStateInfoProvider->AddGateOpened(1);
    if (_stateData) _stateData->AddActivatedGate(pos);  // do this first: OpenGate triggers a save
    gate->OpenGate(playTransition);
}

void GateController::OnObstacleComplete(const ObstacleCompleteEvent& broken) {
    for (const auto& gate : _gates->Gates()) {
        if (gate->IdPos() == broken.idPos)
            return gate->SetAvailableForOpeningAttempt(broken.OnDestroyObstacle, broken.PlayTransition);
    }
}

void GateController::OpenSavedGates() {
    if (!_stateData) return;
    for (const GridVector pos : std::vector(_stateData->AllActivatedGates)) TryOpenGate(pos, false);
}

void GateController::OpenReadyGates() {
    for (const auto& gate : _gates->Gates()) {
        if (gate->ReadyToOpen() && !gate->Opened()) TryOpenGate(gate->IdPos(), true);
    }
}
