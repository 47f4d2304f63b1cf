#pragma once
#include "core/types/GridVector.h"
#include "engine/base/callback.h"
#include "presentation/api/WorldSpaceViews.h"

class IncomeGeneratorInstance;

// The view that floats above an income building. Shows its level and cycle progress, and has buttons to collect gold
// and to upgrade.
class IIncomeGeneratorView : public IToggleableView {
public:
    // The callback receives the screen position from which the gold flies to the currency bar.
    virtual void SetOnClaimedCallback(const Callback<Vec3>& onClaimed) = 0;
    // The callback receives the number of levels to buy, and the screen position from which a milestone reward flies.
    virtual void SetOnUpgradeCallback(const Callback<int, Vec3>& onUpgrade) = 0;
    // Sets what happens when the player taps upgrade without having enough gold.
    virtual void SetOnUpgradeFailCallback(const Callback<>& onUpgradeFail) = 0;

    virtual void SetIncomeFill(float share) = 0;
    virtual void SetIncomeFillCapped(bool capped) = 0;  // `capped`: cycles are too fast to show their progress.
    virtual void Refresh(const IncomeGeneratorInstance& generator, double currentFunds, bool freeCoinMode,
                         double boost) = 0;
    virtual void SetIdPos(GridVector idPos) = 0;
    virtual void PlayIncomeCrit(double critAmount) = 0;
    virtual void HideIncomeCrit() = 0;

protected:
    ~IIncomeGeneratorView() = default;
};
