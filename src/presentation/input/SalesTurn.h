#pragma once
#include "core/time/DateTime.h"
#include "engine/base/scope.h"
#include "engine/data/content.h"

class GameStateService;
class ITimeService;
class PlayerLevels;

struct NewsSettings : AssetObject {
    float MinutesBetween = 5;            // a short visit brings one
    float MinutesBeforeAnEventEnds = 1;  // nothing is offered that its end would take out of the player's hands
};

// Says who may offer something for gems or money unasked, and when: after all that the player has won, only once they
// have moved a worker, and then nobody for some minutes. What cannot wait so long has a button, too. Lessons on
// something new keep the same distance, to such offers and to each other.
class SalesTurn : public Living, public Tickable {
public:
    SalesTurn();
    void Tick() override;
    bool Take();  // whoever gets true has had the turn, and shows its popup now
    bool IsTimeForNews() const;
    void NoteNews();  // something has come unasked that asks for no turn
    // For all else that comes unasked and gets in the way: whether nobody has touched anything for so long.
    bool IsQuietFor(double seconds) const;

private:
    // Seconds without a touch, in which what was won has its turn, and whoever is about to touch something does.
    static constexpr double Delay = 4;
    double _freeSince = 0;    // or busy
    bool _mustPlayOn = true;  // until the player moves a worker
    DateTime _lastNews;
    Asset<NewsSettings> _newsSettings{"settings/presentation/News"};
    Inject<GameStateService> _gameState;
    Inject<ITimeService> _timeService;
    Inject<PlayerLevels> _playerLevels;
};
