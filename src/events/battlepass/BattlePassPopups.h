#pragma once
#include "engine/base/scope.h"

class BattlePassRewardPayout;
class BattlePassService;
class IFTUEService;
class ITimeService;
class NewsScheduler;

// Opens the popups of the battle pass: the pass itself when a season starts or a tier is reached, the discount offer,
// and the remaining rewards after a season.
class BattlePassPopups : public LivingObject {
public:
    BattlePassPopups();
    void ShowForPlayer();     // call this when the player opens the battle pass
    void AutoShowOnRankUp();  // shows the pass if a reward can be claimed, unless it was shown recently
    void SetAutoShowTimer();  // call this when the pass is shown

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
