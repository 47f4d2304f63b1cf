#include "presentation/haptics/HapticsSettings.h"

CONTENT(HapticsSettings, WorkerPickedUpByPlayer, WorkerReleasedByPlayer, MergedWorkers, PurchasedWorker, WorkerSpawned,
        SpawnedBox, ObstacleDestroyed, CourseCurrencyCollected, CollectedCurrencyFromCrate, CollectedBuildingResource,
        ActivatedFactory, UpgradedFactoryNormal, UpgradedFactoryMilestone, UIFactoryPopupShown,
        UIFactoryAutomationActivated, UICheckpointActivationButton, UICheckpointActivated, LevelEndPopupActivated,
        UIGoToNextLevel, UIPopupPanelClosed, Presets)
