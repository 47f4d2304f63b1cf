#include "presentation/haptics/HapticsService.h"

#include "core/save/CurrencyMessages.h"
#include "engine/base/log.h"
#include "engine/storage/preferences.h"
#include "level/api/ActivationMessages.h"
#include "level/api/BoxMessages.h"
#include "level/api/IncomeGeneratorMessages.h"
#include "level/api/ObstacleMessages.h"
#include "level/api/PickupMessages.h"
#include "level/api/WorkerMessages.h"
#include "presentation/haptics/HapticsSettings.h"
#include "ui/api/PanelMessages.h"

template <CollectionMethodTypes method>
static bool IsCollected(const GrantCurrencyEvent& message) {
    return message.CollectionMethod == method;
}
template <ActivationObjectTypes type>
static bool IsActivating(const ActivationFromUiEvent& message) {
    return message.ObjectType == type;
}
static bool IsSeen(const ObstacleDestroyedEvent& message) { return message.PlayTransition; }
static bool IsMerging(const WorkerReleasedFromPlayerTouchEvent& message) { return message.WillBeMerged; }
static bool IsNotMerging(const WorkerReleasedFromPlayerTouchEvent& message) { return !message.WillBeMerged; }
static bool IsMilestone(const IncomeGeneratorUpgradedEvent& message) { return message.hasReachedMilestone; }
static bool IsNoMilestone(const IncomeGeneratorUpgradedEvent& message) { return !message.hasReachedMilestone; }

template <class Message>
void HapticsService::Play(ImpactFeedbackStyle style, bool (*when)(const Message&)) {
    on([style, when](const Message& message) {
        if (!when || when(message)) PlayHaptic(style);
    });
}

HapticsService::HapticsService() {
    const HapticsSettings fallback;
    const HapticsSettings& styles = _settings ? *_settings : fallback;
    Bridge->Init(styles.Presets);

    Play<LevelCurrencyClaimedEvent>(styles.CourseCurrencyCollected);
    Play(styles.ObstacleDestroyed, IsSeen);
    Play<SpawnBoxEvent>(styles.SpawnedBox);
    Play(styles.CollectedCurrencyFromCrate, IsCollected<CollectionMethodTypes::FromCrate>);
    Play<PurchaseWorkerEvent>(styles.PurchasedWorker);
    Play<WorkerSpawnedEvent>(styles.WorkerSpawned);
    Play<WorkerPickedUpByPlayerEvent>(styles.WorkerPickedUpByPlayer);
    Play(styles.WorkerReleasedByPlayer, IsNotMerging);
    Play(styles.MergedWorkers, IsMerging);
    Play<IncomeGeneratorUnlockedEvent>(styles.ActivatedFactory);
    Play(styles.UpgradedFactoryNormal, IsNoMilestone);
    Play(styles.UpgradedFactoryMilestone, IsMilestone);
    Play(styles.CollectedBuildingResource, IsCollected<CollectionMethodTypes::FromBuilding_Manual>);
    Play<UIPopupPanelClosedEvent>(styles.UIPopupPanelClosed);
    Play<UIShowCheckpointActivatePopupEvent>(styles.UICheckpointActivationButton);
    Play(styles.UICheckpointActivated, IsActivating<ActivationObjectTypes::Checkpoint>);
    Play<UIShowFactoryActivatePopupEvent>(styles.UIFactoryPopupShown);
    Play<UIShowFactoryAutomatePopupEvent>(styles.UIFactoryPopupShown);
    Play<AutomateFactoryFromUIEvent>(styles.UIFactoryAutomationActivated);
    Play<UIShowEndLevelActivatePopupEvent>(styles.LevelEndPopupActivated);
    Play(styles.UIGoToNextLevel, IsActivating<ActivationObjectTypes::Gate>);

    Bridge->SetActive(_preferences->getInt("haptics", 1) != 0);
}

void HapticsService::ToggleHaptics(bool value) {
    Bridge->SetActive(value);
    _preferences->setInt("haptics", value);
    logInfo("Haptics: {}", value ? "on" : "off");
}
