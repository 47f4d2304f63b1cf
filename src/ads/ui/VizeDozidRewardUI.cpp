#include <cmath>

#include "ads/api/AdsPanelIds.h"
#include "ads/api/VizeDozidMessages.h"
#include "ads/vizedozid/VizeDozidService.h"
#include "core/application/FromLevel.h"
#include "core/config/ConfigService.h"
#include "core/text/DurationText.h"
#include "engine/scene/template.h"
#include "events/api/JubbleBoneRaceMessages.h"
#include "level/workers/WorkerAnimationParameters.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/RewardPieces.h"
#include "ui/TollmarkUIPanelService.h"
#include "ui/rigs/CharacterImage.h"

namespace {
// Vize Dozid wakes up on the reward screen, and it says how long he stays.
class VizeDozidRewardUI : public Component, public IRewardPiece {
public:
    void Setup(const RewardResults& results, bool forceMainGame) override;
    void CleanUpSequence() override;

protected:
    Ref<UILocLabelTextMesh> messageText;
    Ref<CharacterImage> modelImage;

private:
    Inject<ConfigService> _configService;
    Inject<TollmarkUIPanelService> _panelService;
    FromLevel<VizeDozidService> _vizeDozid;
};
}  // namespace

CONTENT(VizeDozidRewardUI, messageText, modelImage)

// In whole minutes: who has just bought four hours is not told of 3 h 59 min.
void VizeDozidRewardUI::Setup(const RewardResults&, bool forceMainGame) {
    const float seconds = float(std::ceil(_vizeDozid->GetRemainingTime(forceMainGame) / 60) * 60);
    messageText->Set({LocID("King_Reward_grlxcut"),
                      {GetFormattedTimeFromSeconds(seconds, TimeFormatOptions::None, 2, false, true)}});
    publish(JubbleBoneNewBoneFoundAudioEvent());
    modelImage->Show(_configService->NeedDynamicConfig<AllCharacterVisuals>().VizeDozidModel,
                     WorkerAnimationParameters::REWARDCLAIM);
}

// The workers put on their goggles. If he came through his own popup, they wait until that has gone too.
void VizeDozidRewardUI::CleanUpSequence() {
    modelImage->Clear();
    if (!_panelService->PanelIsActive(TollmarkPanelIds::POPUP_VIZEDOZID)) publish(OnVizeDozidVisualsUpdatedEvent());
}
