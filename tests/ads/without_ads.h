/*
 * Answers every query about ads, income boosts and DPS with a neutral value and ignores every
 * command, so code that depends on these services runs its usual path and its numbers stay as they
 * were.
 */
#pragma once
#include "ads/api/IAdsService.h"
#include "ads/api/IIncomeBoostsService.h"
#include "ads/api/IVizeDozidService.h"

// Dummy services for tests in which ads and their rewards play no part.

struct NoAds : LivingObject, IAdsService {
    bool HasAdLoaded() const override { return false; }
    Task<AdResult> PlayAd(std::string) override { co_return AdResult(); }
    bool CheckHasRemovedAds() const override { return false; }
    Task<bool> HasRemovedAds() override { co_return false; }
    // The flag is dropped, so both queries above stay false even after a call with true.
    void SetRemovedAds(bool) override {}
};

struct NoIncomeBoosts : LivingObject, IIncomeBoostsService {
    // 1 leaves a product unchanged, where 0 would wipe out the income.
    double GetIncomeBoostMultiplier(IncomeBoostTypes) const override { return 1; }
    IncomeBoost GetLatestBoost(IncomeBoostTypes) const override { return {}; }
    bool IsBoostActive(IncomeBoostTypes) const override { return false; }
    void FireEffectsIfBoostActive() const override {}
};

struct NoVizeDozid : LivingObject, IVizeDozidService {
    bool VizeDozidActive() const override { return false; }
    double DPSMultiplier() const override { return 1; }
    DateTime GetExpireTime() const override { return {}; }
    void DisableDizur() override {}
};
