#include "events/battlepass/BattlePassPopups.h"

#include "core/time/ITimeService.h"
#include "events/api/BattlePassMessages.h"
#include "events/battlepass/BattlePassRewardPayout.h"
#include "events/battlepass/BattlePassService.h"
#include "level/api/LevelMessages.h"
#include "tutorial/api/FTUEMessages.h"
#include "tutorial/api/IFTUEService.h"
#include "ui/NewsScheduler.h"

BattlePassPopups::BattlePassPopups() {
    on([this](const LevelLoadedEvent&) { AnnounceNews(); });
    on([this](const BattlePassUpdatedEvent&) { AnnounceNews(); });
    on([this](const CompletedFTUEEvent& lesson) {
        if (lesson.FTUESectionId == FTUESectionId::OnBattlePassFirstTime) AnnounceNews();
    });
}

void BattlePassPopups::AnnounceNews() {
    _newsScheduler->Bring("SeasonsPrizes", callback(&BattlePassPopups::PayWhatIsLeft));
    if (_pass->BattlePassState() == BattlePassStates::Claim)
        _newsScheduler->Bring("SeasonsEnd", callback(&BattlePassPopups::ShowSeasonsEnd));
    // The tutorial introduces the pass first.
    if (!_ftueService->HasCompletedFTUE(FTUESectionId::OnBattlePassFirstTime)) return;
    _newsScheduler->Bring("NewSeason", callback(&BattlePassPopups::ShowNewSeason));
    _newsScheduler->Bring("PassDiscount", callback(&BattlePassPopups::ShowDiscount), _pass->PremiumOfferBegins());
}

void BattlePassPopups::ShowNewSeason() {
    if (_pass->BattlePassState() == BattlePassStates::Active && !_pass->SaveData().BattlePassSeenPopup)
        publish(UIShowBattlePassPopupEvent());
}

void BattlePassPopups::AutoShowOnRankUp() {
    if (_pass->Settings().AutoShowOnRankUp) _newsScheduler->Bring("NewTier", callback(&BattlePassPopups::ShowNewTier));
}

void BattlePassPopups::ShowNewTier() {
    const int64_t passed = (_timeService->NowTicks() - _pass->SaveData().LastAutoShowTimestamp) / TicksPerSecond;
    if (passed < _pass->Settings().AutoShowCooldownSeconds || _pass->BattlePassState() != BattlePassStates::Active)
        return;
    if (!_pass->RewardStatus().WhatIsDue().empty()) publish(UIShowBattlePassPopupEvent());
}

// Pays out the previous season's rewards if points for it arrived late, and the rewards of a free pass once its season
// is over.
void BattlePassPopups::PayWhatIsLeft() {
    if (_pass->SaveData().HasLatePoints && _payout->PayLateTiers()) return AnnounceNews();
    if (_pass->BattlePassState() == BattlePassStates::Claim && !_pass->SaveData().IsPremium) _payout->PayWhatIsDue({});
}

void BattlePassPopups::ShowSeasonsEnd() {
    if (_pass->BattlePassState() != BattlePassStates::Claim) return;
    if (_pass->SaveData().IsPremium)
        publish(UIShowBattlePassPopupEvent());
    else
        publish(UIShowBattlePassEndedPopupEvent());
}

void BattlePassPopups::ShowForPlayer() {
    if (_pass->BattlePassState() == BattlePassStates::Active) return publish(UIShowBattlePassPopupEvent());
    if (_pass->BattlePassState() != BattlePassStates::Claim) return;
    const Callback<> showEnd = callback(&BattlePassPopups::ShowSeasonsEnd);
    if (_pass->SaveData().IsPremium || !_payout->PayWhatIsDue(showEnd)) showEnd();
}

void BattlePassPopups::ShowDiscount() {
    if (_pass->HasUnseenOffer()) publish(UIShowBattlePassPremiumUpsellPopupEvent());
}

void BattlePassPopups::SetAutoShowTimer() { _pass->SaveData().LastAutoShowTimestamp = _timeService->NowTicks(); }
