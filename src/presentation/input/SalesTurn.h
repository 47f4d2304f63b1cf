#pragma once
#include "core/time/DateTime.h"
#include "engine/base/scope.h"
#include "engine/data/content.h"

class GameStateService;
class ITimeService;

struct NewsSettings : AssetObject {
    float MinutesBetween = 5;  // a short visit brings one new thing
};

// Lets those who offer something for gems or money unasked come one at a time: after all that the player has won, and
// only once they have moved a worker, since they came and since the last offer. It also spaces out what is new to the
// player: lessons, and offers that can wait.
class SalesTurn : public Living, public Tickable {
public:
    SalesTurn();
    void Tick() override;
    bool Take();  // whoever gets true has had the turn, and shows its popup now
    // The same for whoever can wait until some minutes after the last lesson, or the last that has had the turn.
    bool TakeAsNews() { return IsTimeForNews() && Take(); }
    bool IsTimeForNews() const;
    void NoteNews();  // something has come unasked that asks for no turn
    // For all else that comes unasked and has buttons: whether nobody has touched anything for so long.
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
};
