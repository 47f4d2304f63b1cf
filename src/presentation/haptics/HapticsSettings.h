#pragma once
#include "engine/data/content.h"
#include "presentation/haptics/Vibration.h"

// Maps game events to vibration styles, and defines the duration and strength of each style.
struct HapticsSettings : AssetObject {
    using Style = ImpactFeedbackStyle;
    static constexpr Style None = Style::None;

    Style WorkerPickedUpByPlayer = None, WorkerReleasedByPlayer = None, MergedWorkers = None;
    Style PurchasedWorker = None, WorkerSpawned = None, SpawnedBox = None, ObstacleDestroyed = None;
    Style CourseCurrencyCollected = None, CollectedCurrencyFromCrate = None, CollectedBuildingResource = None;
    Style ActivatedFactory = None, UpgradedFactoryNormal = None, UpgradedFactoryMilestone = None;
    Style UIFactoryPopupShown = None, UIFactoryAutomationActivated = None;
    Style UICheckpointActivationButton = None, UICheckpointActivated = None;
    Style LevelEndPopupActivated = None, UIGoToNextLevel = None, UIPopupPanelClosed = None;
    VibrationPresets Presets;
};
