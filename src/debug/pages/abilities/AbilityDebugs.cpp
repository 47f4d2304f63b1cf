#include <set>
#include <utility>

#include "abilities/api/AbilityMessages.h"
#include "abilities/api/BaseAbility.h"
#include "abilities/api/IAbilityService.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/data/AbilityLevelData.h"
#include "debug/console/BaseDebugOptions.h"

namespace {
// When an ability triggers. Tick: by its normal rules; Next: guaranteed at the next opportunity; Always: guaranteed
// every time.
ENUM(AbilityState, Locked, Tick, Next, Always)

// Debug page with an option for each ability of each active Wumble.
class AbilityDebugs : public BaseDebugOptions {
public:
    AbilityDebugs() {
        category("Meta Wumble Abilities");
        on([this](const GetSaveDataEvent& save) {
            _abilityDataContainer = save.GetSaveData<AbilityMapDataContainer>();
            UpdateAbilityDisplayValues();
        });
        on([this](const ActiveAbilitiesUpdatedEvent&) { UpdateAbilityDisplayValues(); });
        on([this](const AbilityResolvedEvent& resolved) {
            const int64_t instanceId = GetAbilityInstanceId(resolved.HolderId, resolved.AbilityId);
            if (_alwaysTriggeredInstances.contains(instanceId))
                _abilityDataContainer->SetForcedTrigger(instanceId, true);
        });
    }

private:
    void UpdateAbilityDisplayValues() {
        for (const std::string& name : std::exchange(_rows, {})) forget(name);
        for (const IAbilityHolder* holder : _abilityService->GetActiveHolders()) {
            for (int index = 0; index < holder->AbilityCount(); ++index) {
                const BaseAbility* ability = holder->GetAbility(index);
                if (!ability) continue;
                _rows.push_back(format("{} - {}. {}", holder->ToString(), index, ability->name()));
                stepper(
                    _rows.back(), [=, this] { return GetAbilityState(*holder, index); },
                    [=, this](int direction) { StepAbilityState(*holder, index, direction); });
            }
        }
    }

    static int64_t InstanceOf(const IAbilityHolder& holder, int index) {
        return GetAbilityInstanceId(holder.Id(), holder.GetAbility(index)->Id);
    }

    AbilityState GetAbilityState(const IAbilityHolder& holder, int index) const {
        if (!holder.IsAbilityUnlocked(index)) return AbilityState::Locked;
        if (_alwaysTriggeredInstances.contains(InstanceOf(holder, index))) return AbilityState::Always;
        return _abilityDataContainer->HasForcedTrigger(InstanceOf(holder, index)) ? AbilityState::Next
                                                                                  : AbilityState::Tick;
    }

    void StepAbilityState(const IAbilityHolder& holder, int index, int direction) {
        using enum AbilityState;
        const AbilityState current = GetAbilityState(holder, index);
        if (current == Locked) return;
        const auto beside = AbilityState(int(current) + direction);
        const AbilityState next = beside < Tick ? Always : beside > Always ? Tick : beside;
        if (next == Always)
            _alwaysTriggeredInstances.insert(InstanceOf(holder, index));
        else
            _alwaysTriggeredInstances.erase(InstanceOf(holder, index));
        _abilityService->SetAbilityForceTrigger(holder, index, next != Tick);
    }

    Inject<IAbilityService> _abilityService;
    Saved<AbilityMapDataContainer> _abilityDataContainer;
    std::set<int64_t> _alwaysTriggeredInstances;
    std::vector<std::string> _rows;
};
}  // namespace

DEBUG_PAGE(AbilityDebugs, Level)
