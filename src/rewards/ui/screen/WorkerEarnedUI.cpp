#include "rewards/ui/screen/WorkerEarnedUI.h"

#include "core/config/ConfigService.h"
#include "engine/scene/template.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/RewardResults.h"
#include "ui/rigs/CharacterImage.h"

CONTENT(WorkerEarnedUI, rewardNameText, rawImage)

void WorkerEarnedUI::Setup(const RewardResults& results, bool) {
    const int levelIndex = dynamic_cast<const WorkerRewardResults&>(results).WorkerLevelIndex;
    rewardNameText->Set({LocID("RewardScreen_Worker"), {format("{}", levelIndex + 1)}});
    const auto& visuals = _configService->NeedDynamicConfig<AllCharacterVisuals>();
    if (const auto* visual = visuals.TryGetCharacterElementAtLevel(levelIndex)) rawImage->Show(*visual);
}

void WorkerEarnedUI::CleanUpSequence() { rawImage->Clear(); }
