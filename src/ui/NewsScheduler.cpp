#include "ui/NewsScheduler.h"

#include <algorithm>

#include "core/save/CampaignProgress.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/UISaveData.h"
#include "core/time/ITimeService.h"
#include "engine/base/attempt.h"
#include "engine/base/game.h"
#include "engine/canvas/back_key.h"
#include "engine/input/pointer.h"
#include "engine/platform/events.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/LevelMessages.h"
#include "level/api/MarkerMessages.h"
#include "presentation/camera/CameraController.h"
#include "presentation/input/GameStateService.h"
#include "tutorial/api/FTUEMessages.h"
#include "tutorial/api/TutorialPanelIds.h"
#include "ui/TollmarkUIPanelService.h"

CONTENT(UnaskedNews, Ranks, MinutesBeforeAnEventEnds)

NewsScheduler::NewsScheduler() {
    on([this](const OnMarkerPlacedByPlayerEvent&) { _hasPlayed = true; });
    on([this](const LevelLoadedEvent&) { _hasPlayed = _isNewsShown = false; });
    on([this](const ProgramPaused&) { _hasPlayed = false; });
    on([this](const CompletedFTUEEvent&) { BeginPeace(); });
}

void NewsScheduler::Bring(std::string_view news, const Callback<Task<>&>& show, DateTime from) {
    size_t place = 0;
    for (const NewsPriorityGroup& rank : _list->Ranks) {
        const auto entry = std::ranges::find(rank.News, news);
        place += size_t(entry - rank.News.begin());
        if (entry == rank.News.end()) continue;
        const auto same = std::ranges::find(_waiting, show, &Entry::Show);
        if (same != _waiting.end()) {
            same->From = std::min(same->From, from);
            return;
        }
        if (_waiting.empty()) _lastBusy = Game::current().time();
        const auto next = std::ranges::upper_bound(_waiting, place, {}, &Entry::Place);
        _waiting.insert(next, {*entry, place, &rank, show, from});
        return;
    }
    logError("UnaskedNews.json does not say what '{}' is worth", news);
}

void NewsScheduler::Tick() {
    if (_waiting.empty() && !_isNewsShown) return;
    const DateTime now = _timeService->Now();
    ForgetLapsed(now);
    const bool isFree = IsPlayerFree();
    if (_isNewsShown && isFree) BeginPeace();
    const bool isCalm = (isFree || IsInShop()) && !Pointer::current().isUsed();
    if (!isCalm) _lastBusy = Game::current().time();
    const auto first = std::ranges::find_if(
        _waiting, [&](const Entry& each) { return each.From <= now && (isFree || each.Rank->AlsoInShop); });
    if (!isCalm || first == _waiting.end() || !MayCome(*first->Rank)) return;
    const Entry next = *first;
    _waiting.erase(first);
    Show(next);
}

void NewsScheduler::ForgetLapsed(DateTime now) {
    std::erase_if(_waiting, [now](Entry& each) {
        if (each.From <= now) each.SecondsWaited += Game::current().frameTime();
        const float minutes = each.Rank->LapsesAfterMinutes;
        return !each.Show || (minutes > 0 && each.SecondsWaited > minutes * 60);
    });
}

bool NewsScheduler::IsPlayerFree() const {
    using namespace TollmarkPanelIds;
    static const std::vector<PanelID> allowed{HUD, FTUE_DARKENATOR, FTUE_DIALOGUE};  // tutorial reminders do not count
    if (_showing.running()) return false;
    if (_camera && _camera->IsMoving()) return false;  // the camera may still be moving to a new quarry
    return _gameState->IsOnMainHudAndNotInteracting(true) && _panels->NotShowingPanels(allowed) &&
           !_panels->PanelsAnimating();
}

bool NewsScheduler::IsGreetingWaiting() const {
    const auto greetings = std::ranges::find(_list->Ranks, 0, &NewsPriorityGroup::SecondsOfCalm);
    return !_waiting.empty() && _waiting.front().Rank <= &*greetings;
}

bool NewsScheduler::IsInShop() const {
    using namespace TollmarkPanelIds;
    static const std::vector<PanelID> allowed{HUD, SHOP_HUD_PANEL};
    return _panels->GetHudActivePanel() == SHOP_HUD_PANEL && !_showing.running() &&
           _panels->NotShowingPanels(allowed) && !_panels->PanelsAnimating() && !BackKeyCatcher::anyRuns();
}

// Returns whether the conditions of a rank are met. If the time of the previous news is in the future, the clock was
// set back, and that time is ignored.
bool NewsScheduler::MayCome(const NewsPriorityGroup& rank) const {
    if (Game::current().time() - _lastBusy < rank.SecondsOfCalm) return false;
    if (rank.MinutesOfPeace == 0) return true;
    if (rank.IsForSale && !_hasPlayed) return false;
    if (_campaignProgress->IsEventOver(TimeSpan::FromMinutes(_list->MinutesBeforeAnEventEnds))) return false;
    const TimeSpan peace = _timeService->Now() - _playerDataService->Section<UISaveData>()->LastNews;
    return peace < TimeSpan() || peace >= TimeSpan::FromMinutes(rank.MinutesOfPeace);
}

void NewsScheduler::Show(const Entry& entry) {
    const auto show = [&] { attempt([&] { entry.Show(_showing); }, "NewsScheduler"); };
    if (!_panels->ShowUnasked(show) && !_showing.running()) return;  // the news was out of date
    logInfo("Unasked news: {}", entry.News);
    if (entry.Rank->MinutesOfPeace == 0) return;
    BeginPeace();
    _isNewsShown = true;
}

// Restarts the minimum interval between news, and saves its start time. Called when news with MinutesOfPeace appears,
// because the player may quit the game at that point, and again when that news is closed. Also called after a tutorial
// lesson.
void NewsScheduler::BeginPeace() {
    _isNewsShown = false;
    _playerDataService->Section<UISaveData>()->LastNews = _timeService->Now();
    publish(SaveGameEvent{.Source = "NewsScheduler"});
}
