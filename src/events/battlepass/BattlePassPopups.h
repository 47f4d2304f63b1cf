#pragma once
#include "engine/base/scope.h"

class BattlePassClaims;
class BattlePassService;
class Doorkeeper;
class IFTUEService;
class ITimeService;

// Opens what the battle pass shows: its screen when a season begins and when a tier was reached, the discount in
// mid-season, and what an ended season leaves.
class BattlePassPopups : public Living {
public:
    BattlePassPopups();
    void ShowForPlayer();     // who asks for it, and so need not be free
    void AutoShowOnRankUp();  // unless the screen was seen lately
    void SetAutoShowTimer();  // it was seen just now

private:
    void AnnounceNews();
    void ShowNewSeason();
    void ShowNewTier();
    void PayWhatIsLeft();
    void ShowSeasonsEnd();
    void ShowDiscount();

    Inject<BattlePassService> _pass;
    Inject<BattlePassClaims> _claims;
    Inject<Doorkeeper> _doorkeeper;
    Inject<IFTUEService> _ftueService;
    Inject<ITimeService> _timeService;
};
