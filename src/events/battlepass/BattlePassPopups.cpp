#include "events/battlepass/BattlePassPopups.h"

#include "core/time/ITimeService.h"
#include "events/api/BattlePassMessages.h"
#include "events/battlepass/BattlePassClaims.h"
#include "events/battlepass/BattlePassService.h"
#include "level/api/LevelMessages.h"
#include "presentation/input/GameStateService.h"
#include "presentation/input/SalesTurn.h"
#include "tutorial/api/IFTUEService.h"

BattlePassPopups::BattlePassPopups() {
    on([this](const LevelLoadedEvent&) {
        _isLevelLoaded = true;
        FollowSeason();
    });
    on([this](const BattlePassUpdatedEvent&) { FollowSeason(); });
    _timeService->AddBatchTick(callback(&BattlePassPopups::PayLateTiers));
    _timeService->AddBatchTick(callback(&BattlePassPopups::AnnounceOffer));
}

// What waits is dropped with its season.
void BattlePassPopups::FollowSeason() {
    _waiting = {};
    if (!_isLevelLoaded) return;
    if (_pass->BattlePassState() == BattlePassStates::Claim) _waiting = ShowSeasonsEnd(false);
    if (_pass->BattlePassState() == BattlePassStates::Active && KnowsThePass()) _waiting = ShowNewSeason();
}

Task<> BattlePassPopups::ShowNewSeason() {
    const auto isSeen = [this] { return _pass->SaveData().BattlePassSeenPopup; };
    co_await until([&] { return isSeen() || MayShowPrices(); });
    if (!isSeen()) publish(UIShowBattlePassPopupEvent());
}

void BattlePassPopups::AutoShowOnRankUp() {
    if (_pass->Settings().AutoShowOnRankUp && !_waiting.running()) _waiting = ShowNewTier();
}

Task<> BattlePassPopups::ShowNewTier() {
    co_await until([this] { return IsFree(); });
    const int64_t passed = (_timeService->NowTicks() - _pass->SaveData().LastAutoShowTimestamp) / TicksPerSecond;
    if (passed >= _pass->Settings().AutoShowCooldownSeconds) publish(UIShowBattlePassPopupEvent());
}

// What was reached is the player's, whatever they say to the last chance for premium. Its owner collects everything on
// the screen; and an order may come through at any moment.
Task<> BattlePassPopups::ShowSeasonsEnd(bool isAsked) {
    if (!isAsked) co_await until([this] { return IsFree(); });
    if (!_pass->SaveData().IsPremium) {
        _areFreeTiersShown = !_claims->PayWhatIsDue(callback([this] { _areFreeTiersShown = true; }));
        co_await until([this] { return _areFreeTiersShown; });
        if (!isAsked) co_await until([this] { return MayShowPrices(); });
    }
    if (_pass->SaveData().IsPremium)
        publish(UIShowBattlePassPopupEvent());
    else
        publish(UIShowBattlePassEndedPopupEvent());
}

void BattlePassPopups::ShowForPlayer() {
    if (_pass->BattlePassState() == BattlePassStates::Claim) _waiting = ShowSeasonsEnd(true);
    if (_pass->BattlePassState() == BattlePassStates::Active) publish(UIShowBattlePassPopupEvent());
}

// The season itself goes first.
void BattlePassPopups::AnnounceOffer() {
    if (_isLevelLoaded && !_waiting.running() && _pass->HasUnseenOffer() && KnowsThePass() && _salesTurn->Take())
        publish(UIShowBattlePassPremiumUpsellPopupEvent());
}

void BattlePassPopups::PayLateTiers() {
    if (_isLevelLoaded && _pass->SaveData().HasLatePoints && IsFree()) _claims->PayLateTiers();
}

void BattlePassPopups::SetAutoShowTimer() { _pass->SaveData().LastAutoShowTimestamp = _timeService->NowTicks(); }

// Else a lesson opens the screen first.
bool BattlePassPopups::KnowsThePass() const {
    return _ftueService->HasCompletedFTUE(FTUESectionId::OnBattlePassFirstTime);
}

bool BattlePassPopups::IsFree() const { return _gameStateService->IsOnMainHudAndNotInteracting(true); }

bool BattlePassPopups::MayShowPrices() const { return _pass->SaveData().IsPremium ? IsFree() : _salesTurn->Take(); }
