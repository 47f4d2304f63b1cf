#include "core/config/ConfigService.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/RewardResults.h"
#include "rewards/api/RewardScreenPieces.h"
#include "ui/rigs/CharacterImage.h"

namespace {
// Shows a worker that the player has won, as an animated model.
class WorkerEarnedUI : public Component, public IRewardScreenPiece {
public:
    void Setup(const RewardResults& results, bool forceMainGame) override;
    void CleanUpSequence() override;

protected:
    Ref<UILocLabelTextMesh> rewardNameText;
    Ref<CharacterImage> rawImage;

private:
    Inject<ConfigService> _configService;
};
}  // namespace

CONTENT(WorkerEarnedUI, rewardNameText, rawImage)

void WorkerEarnedUI::Setup(const RewardResults& results, bool) {
    const int levelIndex = dynamic_cast<const WorkerRewardResults&>(results).WorkerLevelIndex;
    rewardNameText->Set({LocID("RewardScreen_Worker"), {format("{}", levelIndex + 1)}});
    const auto& visuals = _configService->NeedDynamicConfig<AllCharacterVisuals>();
    if (const auto* visual = visuals.TryGetCharacterElementAtLevel(levelIndex)) rawImage->Show(*visual);
}

void WorkerEarnedUI::CleanUpSequence() { rawImage->Clear(); }
