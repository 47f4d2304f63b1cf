#include <algorithm>
#include <utility>

#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/IPlayerDataService.h"
#include "engine/canvas/scroll_view.h"
#include "engine/scene/prefab.h"
#include "events/api/CoopRaceMessages.h"
#include "events/api/EventsPanelIds.h"
#include "events/cooprace/CoOpetitionRaceService.h"
#include "events/ui/cooprace/CoopRaceWidgets.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/granting/Reward.h"
#include "ui/api/PopupMessages.h"
#include "ui/lists/PooledItems.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"
#include "ui/settings/UISettings.h"
#include "ui/widgets/CountdownLabel.h"
#include "ui/widgets/FillBar.h"

namespace {
// The popup of the level's race: the group's progress bar with its rewards, the leaderboard and, after the race, the
// button to claim the rewards. During the race, the bar fills up from the points that the player last saw.
class CoopRacePopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowCoopRacePopupEvent&) {
        if (!_raceService || !_raceService->RaceBalanceProfile()) return;
        ShowRace();
        ShowPopup();
    }
    void UI_ShowInfoGraph() { publish(UIShowInfoPopupEvent{.ShowCoopRaceInfoGraph = true}); }
    void UI_ClaimRewards() {
        UI_ClosePopup_Cancel();
        if (_raceService && _raceService->RewardsClaimable()) _raceService->ClaimRaceRewards();
    }

protected:
    void OnInit() override {
        on([this](const CoopRaceSimulatedTimerUpdatedEvent&) {  // the race can end while the popup is open
            if (IsShown() && nonClaimGroup->active() && _raceService->RewardsClaimable()) ShowRace();
        });
    }
    void OnHideCalled() override { _filling = {}; }

    Ref<CountdownLabel> eventTimerText;
    Ref<SceneObject> claimGroup, nonClaimGroup, endedWithNoRewardsGroup;
    Ref<ScrollView> leaderboardScrollView;
    Ref<PooledItems> podiumRows, otherRows;
    Ref<FillBar> jubbleDestroyedSlider;
    Ref<UILocLabelTextMesh> jubbleDestroyedAmountText, pointsWorthText;
    std::vector<Ref<CoopRaceGroupProgressReward>> coopGroupRewards;
    // For each reward, the start and end of its section of the bar, from 0 to 1.
    std::vector<Vec2> coopGroupSliderPercentages;

private:
    static constexpr int PlacesOnPodium = 3;

    void ShowRace();
    void ShowTimer(bool hasEnded);
    void SetupLeaderBoard();
    Task<> CentreOn(Ref<Rectangle> row);
    float CalculateSliderAmount(int totalPoints) const;
    Task<> TweenPoints(float from, int points, float sliderTarget);
    void UpdatePoints(int points, float sliderValue);

    Inject<ConfigService> _configService;
    Inject<CampaignProgress> _campaignProgress;
    InjectFromLevel<CoOpetitionRaceService> _raceService;
    Task<> _filling, _centring;
    int _lastSetGroupScore = 0;
    std::string _lastCoopID;
};
}  // namespace

CONTENT(CoopRacePopup, BASE(UIPanel_Popup), eventTimerText, claimGroup, nonClaimGroup, endedWithNoRewardsGroup,
        leaderboardScrollView, podiumRows, otherRows, jubbleDestroyedSlider, jubbleDestroyedAmountText, pointsWorthText,
        coopGroupRewards, coopGroupSliderPercentages, ACTION(UI_ShowInfoGraph), ACTION(UI_ClaimRewards))
OPENED_BY(CoopRacePopup, POPUP_COOP_RACE, UIShowCoopRacePopupEvent)

void CoopRacePopup::ShowRace() {
    const CoOpetitionRaceService& race = *_raceService;
    const auto& goals = race.RaceLevelSettings()->GroupRewards;
    for (size_t i = 0; i < coopGroupRewards.size(); ++i) {
        coopGroupRewards[i]->object().setActive(i < goals.size());
        if (i < goals.size()) coopGroupRewards[i]->Init(goals[i]);
    }
    SetupLeaderBoard();

    const bool hasEnded = race.RewardsClaimable();
    ShowTimer(hasEnded);
    nonClaimGroup->setActive(!hasEnded);
    pointsWorthText->Set({LocID("Race_KeepDigging"), {std::to_string(race.TeamPointsPerPoint())}});
    claimGroup->setActive(hasEnded && race.HasRewardAvailable());
    endedWithNoRewardsGroup->setActive(hasEnded && !race.HasRewardAvailable());

    const std::string level = _campaignProgress->CurrentMainLevelId();
    if (std::exchange(_lastCoopID, level) != level || hasEnded) _lastSetGroupScore = 0;
    const int points = race.GroupPoints(), seen = std::exchange(_lastSetGroupScore, points);
    _filling = TweenPoints(points > 0 ? float(seen) / float(points) : 1, points, CalculateSliderAmount(points));
}

void CoopRacePopup::ShowTimer(bool hasEnded) {
    if (!hasEnded) return eventTimerText->CountTo(_raceService->EndEventDate());
    eventTimerText->Stop();
    eventTimerText->object().get<UILocLabelTextMesh>()->Set(LocID("Race_Over_tvuakza"));
}

void CoopRacePopup::SetupLeaderBoard() {
    const std::vector<RankedRacer>& racers = _raceService->CurrentRaceRankings();
    const auto& prizes = _raceService->RaceLevelSettings()->LeaderboardRewards;
    const auto& looks = _configService->GetGlobalConfig<UISettings>();
    podiumRows->Clear();
    otherRows->Clear();
    for (int place = 0; place < std::ssize(racers); ++place) {
        const RankedRacer& racer = racers[place];
        if (!racer.IsPlayer && racer.Score < 0) continue;
        std::optional<int> pointsMissing;
        if (place > 0 && !_raceService->RewardsClaimable()) pointsMissing = racers[place - 1].Score - racer.Score;
        auto& row = (place < PlacesOnPodium ? podiumRows : otherRows)->Add<CoopRaceLeaderboardBracketUI>();
        row.Init(racer, place, place < std::ssize(prizes) ? prizes[place]->RewardHolder.RewardData : nullptr,
                 pointsMissing, looks.GetLeaderboardIcon(place));
        if (racer.IsPlayer) _centring = CentreOn(row.object().rectangle());
    }
}

Task<> CoopRacePopup::CentreOn(Ref<Rectangle> row) {
    co_await nextFrame();
    object().rectangle()->layOut();
    leaderboardScrollView->centreOn(*row);
}

float CoopRacePopup::CalculateSliderAmount(int totalPoints) const {
    if (totalPoints < 1) return 0;
    const auto& goals = _raceService->RaceLevelSettings()->GroupRewards;
    int from = 0;
    for (size_t i = 0; i < std::min(goals.size(), coopGroupSliderPercentages.size()); ++i) {
        const int to = goals[i].PointsRequired;
        const Vec2 stretch = coopGroupSliderPercentages[i];
        if (totalPoints <= to) return lerp(stretch.x, stretch.y, float(totalPoints - from) / float(to - from));
        from = to;
    }
    return 1;
}

// Counts the displayed points up to `points`, starting at the fraction `from` of them. A full count takes a second.
Task<> CoopRacePopup::TweenPoints(float from, int points, float sliderTarget) {
    int shown = 0;
    for (float done = from; done < 1; done += float(Game::current().frameTime())) {
        const int count = Truncate<int>(RoundHalfEven(done * float(points)));
        UpdatePoints(count, sliderTarget * done);
        if (count > std::exchange(shown, count)) publish(CoopRaceFillBarTickEvent{count});
        co_await nextFrame();
    }
    UpdatePoints(points, sliderTarget);
    publish(CoopRaceFillBarTickEvent{points});
}

void CoopRacePopup::UpdatePoints(int points, float sliderValue) {
    jubbleDestroyedSlider->SetAmount(sliderValue);
    jubbleDestroyedAmountText->SetTextDirectly(format("<sprite name=jubble> {}", points));
    for (const Ref<CoopRaceGroupProgressReward>& goal : coopGroupRewards) {
        if (goal->object().active()) goal->UpdateData(points);
    }
}
