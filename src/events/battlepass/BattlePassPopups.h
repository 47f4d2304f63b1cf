#pragma once
#include "engine/base/scope.h"

class BattlePassRewardPayout;
class BattlePassService;
class IFTUEService;
class ITimeService;
class NewsScheduler;

// Opens the popups of the battle pass: its screen when a season begins or a tier was reached, the discount in
// mid-season, and the rewards that an ended season leaves.
class BattlePassPopups : public LivingObject {
public:
    BattlePassPopups();
    void ShowForPlayer();     // call this when the player asks for the battle pass
    void AutoShowOnRankUp();  // shows the screen when a reward is due, unless the screen was seen lately
    void SetAutoShowTimer();  // call this when the screen is shown

private:
    void AnnounceNews();
    void ShowNewSeason();
    void ShowNewTier();
    void PayWhatIsLeft();
    void ShowSeasonsEnd();
    void ShowDiscount();

    Inject<BattlePassService> _pass;
    Inject<BattlePassRewardPayout> _payout;
    Inject<NewsScheduler> _newsScheduler;
    Inject<IFTUEService> _ftueService;
    Inject<ITimeService> _timeService;
};
