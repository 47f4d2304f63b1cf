#include "ads/ui/VizeDozidRewardUI.h"

#include <cmath>

#include "ads/vizedozid/VizeDozidService.h"
#include "core/config/ConfigService.h"
#include "core/text/DurationText.h"
#include "engine/scene/template.h"
#include "events/api/JubbleBoneRaceMessages.h"
#include "level/workers/WorkerAnimationParameters.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "ui/rigs/CharacterImage.h"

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

void VizeDozidRewardUI::CleanUpSequence() { modelImage->Clear(); }
