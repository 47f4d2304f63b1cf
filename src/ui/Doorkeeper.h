#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "core/application/FromLevel.h"
#include "core/time/DateTime.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/data/content.h"

class CameraController;
class GameStateService;
class IPlayerDataService;
class ITimeService;
class PlayerLevels;
class TollmarkUIPanelService;

// News of the same worth, and what has to be before they come.
struct NewsRank {
    std::vector<std::string> News;  // the first one comes first
    float SecondsOfCalm = 0.5;     // free and without a touch, so that no tap that was meant for the level answers them
    float MinutesOfPeace = 0;      // since the last news of a rank that wants peace, also across a start
    bool IsForSale = false;        // only who has moved a worker here is asked
    float LapsesAfterMinutes = 0;  // of waiting; 0: never
    bool AlsoInShop = false;       // where the player may be waiting for it
    FIELDS(News, SecondsOfCalm, MinutesOfPeace, IsForSale, LapsesAfterMinutes, AlsoInShop)
};
struct UnaskedNews : AssetObject {
    std::vector<NewsRank> Ranks;         // the most worth first
    float MinutesBeforeAnEventEnds = 5;  // from then on nothing comes that wants peace: its end would disturb it
};

// Decides when something opens that nobody has asked for: greetings, prizes, lessons, news, offers. A feature hands its
// news over once, and forgets them:
//
//     _doorkeeper->Bring("NewSeason", callback(&BattlePassPopups::ShowNewSeason));
//
// Whenever the player is free, the first by worth come, as content/settings/ui/UnaskedNews.json lists them. While they
// wait for their peace, nothing of less worth passes. News that no longer hold show nothing when their turn comes; then
// the next have theirs. They are forgotten with their feature: what must not be lost, it brings again at each start
// until it was seen.
//
// What is shown holds the door until it has gone. A panel does so by itself, and takes no finger that could not have
// seen it. What opens none, such as a lesson or something in the level, gives back its task:
//
//     callback([this](Task<>& visit) { visit = ShowBanner(); })
class Doorkeeper : public Living, public Tickable {
public:
    Doorkeeper();
    void Tick() override;

    // News that wait already are not added again. With a date, they do not come before it.
    void Bring(std::string_view news, const Callback<Task<>&>& show, DateTime from = {});

    bool IsGreeting() const;  // for tests: a greeting still waits, or what begins the level anew before it

private:
    struct Visitor {
        std::string_view News;
        size_t Place;  // in the list
        const NewsRank* Rank;
        Callback<Task<>&> Show;
        DateTime From;
        double SecondsWaited = 0;  // since that date
    };
    void ForgetLapsed(DateTime now);
    // Only the level is seen, and at rest: no popup or page lies over it, no lesson runs, and no finger is down.
    bool IsPlayerFree() const;
    bool IsInShop() const;  // with nothing over it
    bool MayEnter(const NewsRank& rank) const;
    void LetIn(const Visitor& visitor);
    void BeginPeace();

    Inject<GameStateService> _gameState;
    Inject<IPlayerDataService> _playerDataService;
    Inject<ITimeService> _timeService;
    Inject<PlayerLevels> _playerLevels;
    Inject<TollmarkUIPanelService> _panels;
    FromLevel<CameraController> _camera;
    Asset<UnaskedNews> _list{"settings/ui/UnaskedNews"};
    std::vector<Visitor> _waiting;  // by their places
    Task<> _visit;                  // what the latest one holds the door with, if it opens no panel
    double _lastBusy = 0;           // when the player was, while somebody waits
    bool _hasPlayed = false;        // moved a worker, since the player came here
    bool _isVisited = false;        // by news that want peace after them
};
