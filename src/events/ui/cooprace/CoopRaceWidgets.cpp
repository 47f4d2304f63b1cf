#include "events/ui/cooprace/CoopRaceWidgets.h"

#include <algorithm>
#include <utility>

#include "core/text/NumberText.h"
#include "core/text/TypeLocIds.h"
#include "engine/animation/motions.h"
#include "engine/canvas/button.h"
#include "engine/scene/prefab.h"
#include "events/api/CoopRaceMessages.h"
#include "events/api/CoopRaceRewards.h"
#include "events/cooprace/CoOpetitionRaceService.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/haptics/HapticsService.h"
#include "rewards/api/RewardScreenPieces.h"
#include "rewards/granting/Reward.h"
#include "rewards/ui/RewardLook.h"
#include "ui/lists/PooledItems.h"
#include "ui/widgets/AddressableImage.h"

namespace {
// The step of the reward screen that shows the group's points and all rewards that the group has earned.
class CoopRaceGroupRewardSequence : public Component, public IRewardScreenPiece {
public:
    void Setup(const RewardResults& results, bool) override {
        const auto& group = dynamic_cast<const CoopRaceGroupRewardResults&>(results);
        scoreLabel->SetTextDirectly(std::to_string(group.TotalPoints));
        rewards->Clear();
        for (const auto& [points, paid] : group.AllEarnedRewards)
            rewards->Add<RewardTile>().Show(LookOfGroupReward(*paid));
        publish(CoopRaceGroupClaimResultEvent());
    }

protected:
    Ref<UILocLabelTextMesh> scoreLabel;
    Ref<PooledItems> rewards;
};
}  // namespace

CONTENT(CoopRaceGroupRewardSequence, scoreLabel, rewards)
CONTENT(CoopRaceGroupProgressReward, reward, requiredJubbleAmount, tick, claimablePFX, infoButton, button,
        ACTION(UI_ShowRewardPopup))
CONTENT(CoopRaceLeaderboardBracketUI, scoreLabel, positionLabel, rewardLabel, playerPlacementDescriptionLabel,
        rewardGroup, placementDiscriptionGroup, claimableRewardPFX, addressableImage, leaderboardImage, faceImage,
        isPlayerGroup, notPlayerGroup, allLeaderboardPositionSwitches, faces, ACTION(UI_ShowRewardInfo))

static RewardLook WordedForTheRace(RewardLook look, const RewardData& reward) {
    if (const auto* currency = dynamic_cast<const RewardCurrency*>(&reward))
        look.Amount = "+" + ToNormalSeparatorString(currency->Amount);
    if (const auto* cards = dynamic_cast<const RewardCard*>(&reward))
        look.Amount = "+" + ToNormalSeparatorString(cards->CardAmount);
    if (const auto* chest = dynamic_cast<const RewardChest*>(&reward))
        look.Amount = chest->Amount > 1 ? format("x{}", chest->Amount) : "";
    if (reward.RewardType() == RewardTypes::CurrencyRewardWithStageScaling) look.Amount = "+" + look.Amount;
    return look;
}

RewardLook LookOfGroupReward(const RewardData& promised) { return WordedForTheRace(ScaledLookOf(promised), promised); }

RewardLook LookOfGroupReward(const RewardResults& paid) { return WordedForTheRace(LookOf(paid), *paid.RewardGiven); }

void CoopRaceGroupProgressReward::Init(const CoOpetitionRaceGroupReward& goal) {
    _reward = goal.Reward->RewardHolder.RewardData;
    _requirement = goal.PointsRequired;
    _triggeredAvailableEvent = false;
    reward->Show(LookOfGroupReward(*_reward));
    requiredJubbleAmount->SetTextDirectly("<sprite name=jubble> " + ToAbbreviatedString(_requirement));
    claimablePFX->setActive(false);
    infoButton->setActive(CanExplain(*_reward));
    button->setInteractable(CanExplain(*_reward));
}

void CoopRaceGroupProgressReward::UpdateData(int groupPoints) {
    tick->setActive(groupPoints >= _requirement);
    if (!tick->active() || std::exchange(_triggeredAvailableEvent, true)) return;
    claimablePFX->setActive(true);
    punchScale(*this, reward->object());
    publish(CoopRaceGroupRewardAvailableEvent());
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Heavy);
}

void CoopRaceGroupProgressReward::UI_ShowRewardPopup() { ExplainReward(*_reward, {.Source = "CoopRace"}); }

void CoopRaceLeaderboardBracketUI::Init(const RankedRacer& racer, int rankPlacement,
                                        std::shared_ptr<const RewardData> reward,
                                        std::optional<int> pointsNeededForNextPlacement,
                                        const std::string& leaderboardIcon) {
    _reward = std::move(reward);
    scoreLabel->SetTextDirectly(std::to_string(racer.Score));
    positionLabel->Set(GetLeaderboardPlacement(rankPlacement + 1));
    rewardGroup->setActive(bool(_reward));
    leaderboardImage->object().setActive(bool(_reward));
    if (_reward) {
        addressableImage->SetSprite(LookOf(*_reward).Icon);
        rewardLabel->Set(CaptionOf(*_reward));
        leaderboardImage->SetSprite(leaderboardIcon);
    }

    for (const Ref<SceneObject>& each : isPlayerGroup) each->setActive(racer.IsPlayer);
    for (const Ref<SceneObject>& each : notPlayerGroup) each->setActive(!racer.IsPlayer);
    const int looks = int(allLeaderboardPositionSwitches.size());
    for (int i = 0; i < looks; ++i)
        allLeaderboardPositionSwitches[i]->setActive(!racer.IsPlayer && i == std::min(rankPlacement, looks - 1));
    if (!racer.IsPlayer && !faces.empty()) faceImage->SetSprite(faces[racer.RosterIndex % faces.size()]);
    claimableRewardPFX->setActive(racer.IsPlayer && _reward);

    placementDiscriptionGroup->setActive(racer.IsPlayer && pointsNeededForNextPlacement);
    if (!placementDiscriptionGroup->active()) return;
    playerPlacementDescriptionLabel->Set(
        {LocID("Race_NextPlace_poofuxc"),
         {std::to_string(*pointsNeededForNextPlacement), GetLeaderboardPlacement(rankPlacement)}});
}

void CoopRaceLeaderboardBracketUI::UI_ShowRewardInfo() {
    if (_reward) ExplainReward(*_reward, {.Source = "CoopRace"});
}
