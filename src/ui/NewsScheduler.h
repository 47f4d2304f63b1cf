#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "core/application/InjectFromLevel.h"
#include "core/time/DateTime.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/data/content.h"

class CameraController;
class CampaignProgress;
class GameStateService;
class IPlayerDataService;
class ITimeService;
class TollmarkUIPanelService;

// A group of news items with similar priority, and the conditions for showing them. News is anything that opens without
// the player asking for it, such as a greeting or an offer; see NewsScheduler.
struct NewsPriorityGroup {
    std::vector<std::string> News;  // IDs, highest priority first
    float SecondsOfCalm = 0.5;      // how long the player must have been idle
    float MinutesOfPeace = 0;       // minimum time since the last tutorial lesson or other news with MinutesOfPeace
    bool IsForSale = false;         // waits until the player has moved a worker, pet or bomb; needs MinutesOfPeace
    float LapsesAfterMinutes = 0;   // maximum wait before the news is dropped; 0 for no limit
    bool AlsoInShop = false;        // whether the news can also be shown in the shop
    FIELDS(News, SecondsOfCalm, MinutesOfPeace, IsForSale, LapsesAfterMinutes, AlsoInShop)
};
struct UnaskedNews : AssetObject {
    std::vector<NewsPriorityGroup> Ranks;  // highest priority first
    float MinutesBeforeAnEventEnds = 5;  // in these last minutes of an event, only news without MinutesOfPeace is shown
};

// Queues news that opens without being requested (greetings, prizes, tutorial lessons, announcements, offers), and
// shows one item at a time, by priority. A feature queues its news with a single call:
//
//     _newsScheduler->Bring("NewSeason", callback(&BattlePassPopups::ShowNewSeason));
//
// content/settings/ui/UnaskedNews.json lists all news in order of priority. News is shown when the player is idle. The
// first news that is due holds up the rest of the queue until the conditions of its rank are met. In the shop, only
// news with AlsoInShop counts. If news is out of date when its turn comes, its callback shows nothing, and the next
// news follows.
//
// The queue is not saved, and the news of a feature is dropped when the feature is destroyed. So a feature must queue
// important news again at each start, until the player has seen it.
//
// The next news waits until the panel of the previous one has closed. A callback that opens no panel, such as that of a
// tutorial lesson, must therefore hand over the task that shows its news:
//
//     callback([this](Task<>& showing) { showing = ShowBanner(); })
class NewsScheduler : public LivingObject, public Tickable {
public:
    NewsScheduler();
    void Tick() override;

    // Queues news, unless it is already queued. It is not shown before `from`.
    void Bring(std::string_view news, const Callback<Task<>&>& show, DateTime from = {});

    // For tests: returns whether a greeting, or more important news, is queued.
    bool IsGreetingWaiting() const;

private:
    struct Entry {
        std::string_view News;
        size_t Place;  // position in UnaskedNews.json; lower is more important
        const NewsPriorityGroup* Rank;
        Callback<Task<>&> Show;
        DateTime From;
        double SecondsWaited = 0;  // how long the news has been queued since `From`
    };
    void ForgetLapsed(DateTime now);
    // Returns whether the player is idle in the level: for example, no popup or tab screen is open, no tutorial lesson
    // is running, and no finger is down.
    bool IsPlayerFree() const;
    bool IsInShop() const;  // returns whether the shop is open, with nothing over it
    bool MayCome(const NewsPriorityGroup& rank) const;
    void Show(const Entry& entry);
    void BeginPeace();

    Inject<GameStateService> _gameState;
    Inject<IPlayerDataService> _playerDataService;
    Inject<ITimeService> _timeService;
    Inject<CampaignProgress> _campaignProgress;
    Inject<TollmarkUIPanelService> _panels;
    InjectFromLevel<CameraController> _camera;
    Asset<UnaskedNews> _list{"settings/ui/UnaskedNews"};
    std::vector<Entry> _waiting;  // the queue, highest priority first
    Task<> _showing;              // the task that shows news without a panel, such as a banner
    double _lastBusy = 0;         // when the player was last busy, in game time; updated only while there is news
    bool _hasPlayed = false;      // whether the player has moved anything since the level loaded or the game resumed
    bool _isNewsShown = false;    // whether news with MinutesOfPeace is being shown
};
