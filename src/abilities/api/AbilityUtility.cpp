#include "abilities/api/AbilityUtility.h"

#include "abilities/api/AbilityResult.h"
#include "abilities/api/DragonsBreathAbility.h"
#include "abilities/api/NervousPaceAbility.h"
#include "abilities/api/SodaWaveAbility.h"
#include "core/save/GetSaveDataEvent.h"
#include "engine/base/log.h"
#include "engine/base/scoped_flag.h"

static const std::type_info& KindOf(AbilityTurns turn) {
    switch (turn) {
        case AbilityTurns::SodaWave: return typeid(SodaWaveAbility);
        case AbilityTurns::DragonsBreath: return typeid(DragonsBreathAbility);
        case AbilityTurns::NervousPace: return typeid(NervousPaceAbility);
    }
    return typeid(void);  // an unknown value, saved by a newer version of the game
}

AbilityUtility::AbilityUtility() {
    on([this](const GetSaveDataEvent& save) { _save = save.GetSaveData<AbilityMapDataContainer>(); });
}

void AbilityUtility::Promise(const std::vector<AbilityTurns>& turns) {
    if (_save) _save->Turns.insert(_save->Turns.end(), turns.begin(), turns.end());
}

Task<> AbilityUtility::TryTriggerAbilitieSequenceAsync() {
    if (_isUnderWay) co_await until([this] { return !_isUnderWay; });
    const ScopedFlag underWay(_isUnderWay);
    while (_save && !_save->Turns.empty()) {
        _hasTurn = true;
        const std::optional<TriggerResult> triggered =
            _abilityService->TryTriggerAbility(KindOf(_save->Turns.front()), nullptr);
        if (triggered) {
            // Remove the ability from the queue as soon as it takes effect.
            triggered->Result->AddOnMarkComplete(callback(&AbilityUtility::EndTurn));
            try {
                co_await _abilityVisualiser->AssumeResponsibilityForResultAsync(*triggered);
            } catch (const std::exception& error) {  // dequeue the ability anyway, or it would fail at every start
                logException(error, "AbilityUtility");
            }
        }
        EndTurn();
    }
}

void AbilityUtility::EndTurn() {
    if (std::exchange(_hasTurn, false)) _save->Turns.erase(_save->Turns.begin());
}
