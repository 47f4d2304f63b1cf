#include "rewards/ui/screen/RewardBoards.h"

#include "core/config/ConfigService.h"
#include "core/text/TypeLocIds.h"
#include "engine/scene/template.h"
#include "events/api/CoopRaceRewards.h"
#include "events/api/LTESettings.h"
#include "events/api/LeaderboardReward.h"
#include "events/api/PetRaceRewards.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/ui/screen/StageMotions.h"
#include "ui/settings/UICurrencySettings.h"
#include "ui/widgets/AddressableImage.h"

CONTENT(RewardBoards, flagCanvasGroup, flagAmountText, flagLTEText, flagImage, leaderBoardCanvasGroup,
        coopGroupBoardCanvasGroup, coopGroupScorePositionText, coopLeaderBoardBoardCanvasGroup,
        coopLeaderBoardPositionText, vudOdudaRewardCanvasGroup, vudOdudaRewardText)

void RewardBoards::Begin(const UIShowMultiRewardPopupEvent& request) {
    Hide();
    _shown = {};
    if (request.ShowFlagsCounter) _shown.Flags = request.FlagCounterStart;
    if (!request.LTEId.empty() && request.LTEId != ConfigService::DEFAULT_ID) NameFlags(request.LTEId);
}

void RewardBoards::NameFlags(const std::string& eventId) {
    if (const auto* event = _configService->GetDynamicConfig<LTESettings>(eventId))
        flagLTEText->Set(event->DisplayName);
    if (const auto* looks = _configService->GetDynamicConfig<UICurrencySettings>(eventId))
        flagImage->SetSprite(looks->GetCurrency(CurrencyTypes::Flag).CurrencySpriteId);
}

void RewardBoards::ShowFor(const RewardResults& result) {
    const bool isLeaderboard = dynamic_cast<const RewardLeaderboard*>(result.RewardGiven.get());
    if (isLeaderboard) {
        _shown.Flags.reset();
        flagCanvasGroup->SetAlpha(0);
    }
    if (_shown.Flags) {
        flagCanvasGroup->FadeTo(1);
        flagAmountText->SetTextDirectly(format("{}", *_shown.Flags));
    }
    if (_shown.Bones) {
        vudOdudaRewardCanvasGroup->FadeTo(1);
        vudOdudaRewardText->SetTextDirectly(format("{}", *_shown.Bones));
    }
    if (!_shown.GroupPoints.empty()) {
        coopGroupScorePositionText->SetTextDirectly(format("{}", _shown.GroupPoints.front()));
        _shown.GroupPoints.erase(_shown.GroupPoints.begin());
    }
    if (_shown.CoopGroup) coopGroupBoardCanvasGroup->FadeTo(1);
    if (_shown.CoopLeaderboard) coopLeaderBoardBoardCanvasGroup->FadeTo(1);
    if (_shown.Leaderboard) leaderBoardCanvasGroup->FadeTo(1);
    if (isLeaderboard) _shown.Leaderboard = true;  // from the next result on
}

void RewardBoards::Pass(const RewardResults& result) {
    if (const auto* group = dynamic_cast<const CoopRaceGroupRewardResults*>(&result)) {
        _shown.CoopGroup = true;
        _shown.GroupPoints.clear();
        for (const auto& [points, reward] : group->AllEarnedRewards) _shown.GroupPoints.push_back(points);
    } else if (const auto* race = dynamic_cast<const CoopRaceLeaderBoardRewardResults*>(&result)) {
        coopGroupBoardCanvasGroup->FadeTo(0);
        _shown.CoopGroup = false;
        _shown.GroupPoints.clear();
        _shown.CoopLeaderboard = race->Placement != LeaderboardBracketTypes::CantClassify;  // which has no name
        if (_shown.CoopLeaderboard) coopLeaderBoardPositionText->Set(GetBracketLocID(race->Placement));
    } else if (const auto* bone = dynamic_cast<const PetRaceBoneRewardedResults*>(&result)) {
        _shown.Bones = bone->ShowBoneReward ? std::optional(bone->BoneCounter) : std::nullopt;
        if (!_shown.Bones) vudOdudaRewardCanvasGroup->SetAlpha(0);
    }
    if (_shown.Flags) ++*_shown.Flags;
    if (_shown.Bones) ++*_shown.Bones;
}

void RewardBoards::FadeOut() {
    object().eachBelow<FadingGroup>([](FadingGroup* board) { board->FadeTo(0); });
}

void RewardBoards::Hide() {
    object().eachBelow<FadingGroup>([](FadingGroup* board) { board->SetAlpha(0); });
}
