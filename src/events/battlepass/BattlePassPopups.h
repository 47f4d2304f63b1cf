#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"

class BattlePassClaims;
class BattlePassService;
class GameStateService;
class IFTUEService;
class ITimeService;
class SalesTurn;

// Opens what the battle pass shows unasked, once the player is free for it: its screen when a season begins and when a
// tier was reached, the discount in mid-season, and what an ended season leaves.
class BattlePassPopups : public Living {
public:
    BattlePassPopups();
    void ShowForPlayer();     // who asks for it, and so need not be free
    void AutoShowOnRankUp();  // unless the screen was seen lately
    void SetAutoShowTimer();  // it was seen just now

private:
    void FollowSeason();
    Task<> ShowNewSeason();
    Task<> ShowNewTier();
    Task<> ShowSeasonsEnd(bool isAsked);
    void AnnounceOffer();
    void PayLateTiers();
    bool KnowsThePass() const;
    bool IsFree() const;
    bool MayShowPrices() const;

    Inject<BattlePassService> _pass;
    Inject<BattlePassClaims> _claims;
    Inject<GameStateService> _gameStateService;
    Inject<IFTUEService> _ftueService;
    Inject<ITimeService> _timeService;
    Inject<SalesTurn> _salesTurn;
    Task<> _waiting;  // for the player, one popup at a time
    bool _isLevelLoaded = false, _areFreeTiersShown = false;
};
