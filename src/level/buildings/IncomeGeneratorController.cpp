#include "level/buildings/IncomeGeneratorController.h"

#include <algorithm>

#include "level/api/ActivationMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"

IncomeGeneratorController::IncomeGeneratorController() {
    on([this](const ActivationFromUiEvent& request) {
        if (auto* generator = _incomeGenerators->TryGetInstanceWithID(request.ObjectIdPos)) generator->Unlock(true);
    });
    on([this](const AutomateFactoryFromUIEvent& request) {
        if (auto* generator = _incomeGenerators->TryGetInstanceWithID(request.objectIdPos)) generator->Automate(false);
    });
}

void IncomeGeneratorController::AutoUpgradeIncomeGenerators(int previousBuildingsToLevelIfMilestone) {
    const int count = std::min(previousBuildingsToLevelIfMilestone, _incomeGenerators->TotalIncomeGenerators());
    for (int i = 0; i < count; ++i) (*_incomeGenerators)[i].Upgrader.AutoUpgrade(true);
    (*_incomeGenerators)[0].Upgrader.AutoUpgrade(false);
}

int64_t IncomeGeneratorController::GetTicksUntilNextDecisionPoint() const {
    int64_t ticks = INT64_MAX;
    for (int i = 0; i < _incomeGenerators->TotalIncomeGenerators(); ++i) {
        const IncomeGeneratorInstance& generator = (*_incomeGenerators)[i];
        if (generator.GetStateData() && generator.IsActivated() && !generator.ManuelGenerated()) {
            ticks = std::min(ticks, generator.Cycles.GetTicksUntilNextPayout());
        }
    }
    return ticks;
}
