#include <cmath>

#include "ads/api/VizeDozidReward.h"
#include "ads/vizedozid/VizeDozidService.h"
#include "core/application/InjectFromLevel.h"
#include "core/config/ConfigService.h"
#include "core/text/DurationText.h"
#include "engine/scene/prefab.h"
#include "events/api/JubbleBoneRaceMessages.h"
#include "level/workers/WorkerAnimationParameters.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/RewardResults.h"
#include "rewards/api/RewardScreenPieces.h"
#include "ui/rigs/CharacterImage.h"

namespace {
// Shows the king (Vize Dozid) on the reward screen, and how long he will stay.
class VizeDozidRewardUI : public Component, public IRewardScreenPiece {
public:
    void Setup(const RewardResults& results, bool forceMainGame) override;
    void CleanUpSequence() override;

protected:
    Ref<UILocLabelTextMesh> messageText;
    Ref<CharacterImage> modelImage;

private:
    Inject<ConfigService> _configService;
    InjectFromLevel<VizeDozidService> _vizeDozid;
};
}  // namespace

CONTENT(VizeDozidRewardUI, messageText, modelImage)

// Rounds up to whole minutes, so that a player who has just bought 4 h does not see "3h 59m". If the game was closed
// before the player saw the reward, the king may have left by now. The message then says how long he helped.
void VizeDozidRewardUI::Setup(const RewardResults& results, bool forceMainGame) {
    double minutes = std::ceil(_vizeDozid->GetRemainingTime(forceMainGame) / 60);
    const bool hasLeft = minutes <= 0;
    if (hasLeft) minutes = results.GetRewardType<RewardVizeDozid>()->MinsToReward;
    messageText->Set({LocID(hasLeft ? "King_RewardPast" : "King_Reward_grlxcut"),
                      {GetFormattedTimeFromSeconds(float(minutes * 60), TimeFormatOptions::None, 2, false, true)}});
    publish(JubbleBoneNewBoneFoundAudioEvent());
    modelImage->Show(_configService->NeedDynamicConfig<AllCharacterVisuals>().VizeDozidModel,
                     WorkerAnimationParameters::REWARDCLAIM);
}

void VizeDozidRewardUI::CleanUpSequence() { modelImage->Clear(); }
