#include "rewards/ui/screen/RewardBoards.h"

#include <utility>

#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/text/TypeLocIds.h"
#include "engine/scene/prefab.h"
#include "events/api/LTESettings.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/kinds/RewardKind.h"
#include "rewards/ui/screen/StageMotions.h"
#include "ui/settings/UICurrencySettings.h"
#include "ui/widgets/AddressableImage.h"

CONTENT(RewardBoards, flagCanvasGroup, flagAmountText, flagLTEText, flagImage, leaderBoardCanvasGroup,
        coopGroupBoardCanvasGroup, coopGroupScorePositionText, coopLeaderBoardBoardCanvasGroup,
        coopLeaderBoardPositionText, vudOdudaRewardCanvasGroup, vudOdudaRewardText, sourceCanvasGroup, sourceText,
        sourceImage, homeCanvasGroup, homeNoteCanvasGroup)

void RewardBoards::Begin(const UIShowMultiRewardPopupEvent& request) {
    Hide();
    _shown = {};
    if (request.ShowFlagsCounter) _shown.Flags = request.FlagCounterStart;
    if (!request.LTEId.empty() && request.LTEId != ConfigService::DEFAULT_ID) NameFlags(request.LTEId);
    _shown.IsForMainCampaign = request.ForceMainGame;
    _shown.Source = !request.SourceIcon.empty();
    if (!_shown.Source) return;
    sourceText->Set(request.SourceName);
    sourceImage->SetSprite(request.SourceIcon);
}

void RewardBoards::NameFlags(const std::string& eventId) {
    if (const auto* event = _configService->GetDynamicConfig<LTESettings>(eventId))
        flagLTEText->Set(event->DisplayName);
    if (const auto* looks = _configService->GetDynamicConfig<UICurrencySettings>(eventId))
        flagImage->SetSprite(looks->GetCurrency(CurrencyTypes::Flag).CurrencySpriteId);
}

// Returns whether the player is in an event, but can use the result only in the main campaign. Gems, for example, can
// be used in both.
bool RewardBoards::WaitsAtHome(const RewardResults& result) const {
    if (!_shown.IsForMainCampaign || !_activeCampaign->IsEvent() || !result.RewardGiven) return false;
    const RewardKind& kind = RewardKind::Of(*result.RewardGiven);
    if (const auto earned = kind.CurrencyIn(result)) return earned->Type != CurrencyTypes::Gem;
    const RewardedCopies copies = kind.CopiesIn(result);
    return !copies.Cards.empty() || !copies.MetaWumbles.empty() ||
           result.RewardGiven->RewardType() == RewardTypes::VizeDozid;
}

void RewardBoards::Show(const RewardResults& next) {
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
    _waitsAtHome = WaitsAtHome(next);
    homeCanvasGroup->FadeTo(_waitsAtHome ? 1 : 0);
    homeNoteCanvasGroup->FadeTo(0);
    if (_shown.Source) sourceCanvasGroup->FadeTo(_waitsAtHome ? 0 : 1);
    if (_shown.Leaderboard) leaderBoardCanvasGroup->FadeTo(1);
}

void RewardBoards::IncrementCounters() {
    if (_shown.Flags) ++*_shown.Flags;
    if (_shown.Bones) ++*_shown.Bones;
}

void RewardBoards::WonOnLeaderboard() {
    _shown.Flags.reset();
    flagCanvasGroup->SetAlpha(0);
    _shown.Leaderboard = true;
}

void RewardBoards::WonByGroup(std::vector<int> points) {
    _shown.CoopGroup = true;
    _shown.GroupPoints = std::move(points);
}

void RewardBoards::WonInRace(LeaderboardBracketTypes place) {
    coopGroupBoardCanvasGroup->FadeTo(0);
    _shown.CoopGroup = false;
    _shown.GroupPoints.clear();
    _shown.CoopLeaderboard = place != LeaderboardBracketTypes::CantClassify;  // GetBracketLocID throws for CantClassify
    if (_shown.CoopLeaderboard) coopLeaderBoardPositionText->Set(GetBracketLocID(place));
}

void RewardBoards::WonWithBones(std::optional<int> count) {
    _shown.Bones = count;
    if (!count) vudOdudaRewardCanvasGroup->SetAlpha(0);
}

void RewardBoards::MakeRoom() {
    object().eachBelow<FadingGroup>([](FadingGroup* board) { board->FadeTo(0); });
    if (_waitsAtHome) homeNoteCanvasGroup->FadeTo(1);
}

void RewardBoards::Hide() {
    object().eachBelow<FadingGroup>([](FadingGroup* board) { board->SetAlpha(0); });
}
