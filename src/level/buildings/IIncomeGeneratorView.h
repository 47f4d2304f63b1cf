#pragma once
#include "core/types/GridVector.h"
#include "engine/base/callback.h"
#include "presentation/api/WorldSpaceViews.h"

class IncomeGeneratorInstance;

// What floats over a building that earns: its level, the running cycle, and the buttons to collect and to upgrade.
class IIncomeGeneratorView : public IToggleableView {
public:
    // The places are those of the buttons on the screen, from where the gold flies.
    virtual void SetOnClaimedCallback(const Callback<Vec3>& onClaimed) = 0;
    virtual void SetOnUpgradeCallback(const Callback<int, Vec3>& onUpgrade) = 0;  // so many levels
    virtual void SetOnUpgradeFailCallback(const Callback<>& onUpgradeFail) = 0;   // the player cannot afford one

    virtual void SetIncomeFill(float share) = 0;
    virtual void SetIncomeFillCapped(bool capped) = 0;  // too fast to be shown
    virtual void Refresh(const IncomeGeneratorInstance& generator, double currentFunds, bool freeCoinMode,
                         double boost) = 0;
    virtual void SetIdPos(GridVector idPos) = 0;
    virtual void PlayIncomeCrit(double critAmount) = 0;
    virtual void HideIncomeCrit() = 0;

protected:
    ~IIncomeGeneratorView() = default;
};
