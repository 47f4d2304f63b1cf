#include "rewards/ui/WorkerUIReward.h"

#include <algorithm>

#include "core/config/ConfigService.h"
#include "engine/scene/prefab.h"
#include "level/api/IBoughtWorkerLevel.h"
#include "level/api/WorkerMessages.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/RewardData.h"
#include "ui/rigs/CharacterImage.h"

CONTENT(WorkerUIReward, rewardNameText, rawImage)

void WorkerUIReward::Awake() {
    on([this](const WorkerCountChangedEvent&) { LoadWorker(); });
}

void WorkerUIReward::SetWorkerReward(const RewardWorker& reward) {
    _workerModifier = reward.WorkerModifier;
    LoadWorker();
}

void WorkerUIReward::LoadWorker() {
    if (!running() || !_workerModifier || !_boughtWorkerLevel) return;
    const int levelIndex = std::max(0, _boughtWorkerLevel->CurrentSpawnerLevelIndex() + *_workerModifier);
    rewardNameText->Set({LocID("Level_dbcfgqk"), {format("{}", levelIndex + 1)}});
    const auto& visuals = _configService->NeedDynamicConfig<AllCharacterVisuals>();
    if (const CharacterVisualElement* visual = visuals.TryGetCharacterElementAtLevel(levelIndex)) {
        rawImage->Show(*visual);
    } else {
        rawImage->Clear();
    }
}
