#include "collections/wumbles/ActiveMetaWumbleSpawner.h"

#include "abilities/api/AbilityMessages.h"
#include "abilities/api/IAbilityService.h"
#include "collections/api/IMetaWumblePresenceService.h"
#include "collections/wumbles/MetaWumbleService.h"
#include "core/save/SaveMessages.h"
#include "core/unlocks/SystemUnlockingService.h"

ActiveMetaWumbleSpawner::ActiveMetaWumbleSpawner() {
    on([this](const SaveDataLoadedEvent&) { BringAll(); });
    on(_wumbles->OnActivated, &ActiveMetaWumbleSpawner::OnActivated);
    on(_wumbles->OnAbilityUnlocked, [this](MetaWumbleInstance& wumble, int index) {
        _abilityService->SetAbilityForceTrigger(wumble, index, true);
        publish(ActiveAbilitiesUpdatedEvent{});
    });
}

void ActiveMetaWumbleSpawner::BringAll() {
    std::vector<IAbilityHolder*> holders;
    for (MetaWumbleInstance* wumble : _wumbles->GetAllWumbleInstances()) {
        if (!wumble->IsOwned()) continue;
        Place(*wumble);
        holders.push_back(wumble);
    }
    if (!holders.empty() && _systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::MetaWumbles))
        _abilityService->ActivateHolders(holders);
}

// Forces a new Wumble's unlocked abilities to trigger at the next opportunity, regardless of their chance, so that the
// player sees them.
void ActiveMetaWumbleSpawner::OnActivated(MetaWumbleInstance& wumble) {
    _abilityService->ActivateHolder(wumble);
    for (int index = 0; index < wumble.AbilityCount(); ++index) {
        if (wumble.IsAbilityUnlocked(index)) _abilityService->SetAbilityForceTrigger(wumble, index, true);
    }
    Place(wumble);
}

void ActiveMetaWumbleSpawner::Place(const MetaWumbleInstance& wumble) {
    if (wumble.Data.CanAppearInTownPresence)
        _presence->AddMetaWumbleToSpawn(wumble.Id(), wumble.Data.CharacterVisualElement(), false);
}
