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

// News of similar importance, and the conditions under which it comes.
struct NewsPriorityGroup {
    std::vector<std::string> News;  // in the order in which it comes
    float SecondsOfCalm = 0.5;      // for how long the player must have been free and touched nothing
    float MinutesOfPeace = 0;       // how long the news waits after a lesson, and after other news with MinutesOfPeace
    bool IsForSale = false;         // whether the news waits until the player has moved a worker; needs MinutesOfPeace
    float LapsesAfterMinutes = 0;   // how long the news waits at most before it is dropped; 0: for ever
    bool AlsoInShop = false;        // whether the news also comes in the shop
    FIELDS(News, SecondsOfCalm, MinutesOfPeace, IsForSale, LapsesAfterMinutes, AlsoInShop)
};
struct UnaskedNews : AssetObject {
    std::vector<NewsPriorityGroup> Ranks;  // the most important first
    float MinutesBeforeAnEventEnds = 5;    // in these last minutes of an event, only news without MinutesOfPeace comes
};

// Decides when something opens that nobody has asked for: greetings, prizes, lessons, news, offers. A feature hands its
// news over once, and forgets it:
//
//     _newsScheduler->Bring("NewSeason", callback(&BattlePassPopups::ShowNewSeason));
//
// Whenever the player is free, the most important news comes next; content/settings/ui/UnaskedNews.json lists all news
// in this order. While the most important news waits for the conditions of its rank, no other news passes it, except
// news with AlsoInShop while the player is in the shop. News that no longer holds shows nothing at its turn, and the
// next news follows. When a feature ends, its news is forgotten. So if news must not be lost, the feature brings it at
// each start until the player has seen it.
//
// While news is shown, no other news comes. If the callback shows its news without opening a panel, as a lesson does,
// it must therefore hand over the task that shows the news:
//
//     callback([this](Task<>& showing) { showing = ShowBanner(); })
class NewsScheduler : public LivingObject, public Tickable {
public:
    NewsScheduler();
    void Tick() override;

    // Adds news, unless it waits already. News with a date does not come before that date.
    void Bring(std::string_view news, const Callback<Task<>&>& show, DateTime from = {});

    // For tests: tells whether a greeting for the player, or something more important, still waits.
    bool IsGreetingWaiting() const;

private:
    struct Entry {
        std::string_view News;
        size_t Place;  // the news's place in UnaskedNews.json
        const NewsPriorityGroup* Rank;
        Callback<Task<>&> Show;
        DateTime From;
        double SecondsWaited = 0;  // how long the news has waited since `From`
    };
    void ForgetLapsed(DateTime now);
    // Tells whether only the level is seen, and at rest: no popup or page lies over it, no lesson runs, and no finger
    // is down.
    bool IsPlayerFree() const;
    bool IsInShop() const;  // tells whether the shop is open, with nothing over it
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
    std::vector<Entry> _waiting;  // in the order of their places
    Task<> _showing;              // shows the latest news that opens no panel
    double _lastBusy = 0;         // when the player was last busy; noted while news waits
    bool _hasPlayed = false;      // whether the player has moved a worker since the level or window opened
    bool _isNewsShown = false;    // whether news with MinutesOfPeace is being shown
};
