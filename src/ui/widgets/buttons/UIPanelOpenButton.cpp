#include "ui/widgets/buttons/UIPanelOpenButton.h"

#include "core/unlocks/SystemUnlockingService.h"
#include "core/unlocks/SystemsUpdatedEvent.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/haptics/HapticsService.h"
#include "presentation/input/InputService.h"
#include "ui/panels/UIPanelService.h"

CONTENT(UIPanelOpenButton, _panelToOpen, _requiresSystemUnlock, _requiredUnlockType, _unlockedHierarchy,
        _lockedHierarchy, _lockedLabel, ACTION(UI_ButtonClicked))

UIPanelOpenButton::UIPanelOpenButton() {
    on([this](const SystemsUpdatedEvent&) {
        if (_requiresSystemUnlock && IsSystemUnlocked()) Refresh(true);
    });
}

bool UIPanelOpenButton::IsSystemUnlocked() const { return _unlocks && _unlocks->CheckIsUnlocked(_requiredUnlockType); }

void UIPanelOpenButton::Refresh(bool forceShow) {
    const bool isUnlocked = !_requiresSystemUnlock || forceShow || IsSystemUnlocked();
    if (!isUnlocked && _lockedLabel && _unlocks)
        _lockedLabel->SetSubstituteStrings({std::to_string(_unlocks->GetUnlockLevel(_requiredUnlockType))});
    if (_unlockedHierarchy) _unlockedHierarchy->setActive(isUnlocked);
    if (_lockedHierarchy) _lockedHierarchy->setActive(!isUnlocked);
}

void UIPanelOpenButton::UI_ButtonClicked() {
    if (!InputService::CanTap()) return;
    _panelService->Show(_panelToOpen);
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
}
