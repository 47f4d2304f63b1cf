#pragma once
#include "core/types/GridVector.h"
#include "engine/base/callback.h"
#include "presentation/api/WorldSpaceViews.h"

class IncomeGeneratorInstance;

// The view that floats over a building that earns. It shows the level and the running cycle, and has the buttons to
// collect and to upgrade.
class IIncomeGeneratorView : public IToggleableView {
public:
    // These callbacks get the place of the pressed button on the screen.
    virtual void SetOnClaimedCallback(const Callback<Vec3>& onClaimed) = 0;
    virtual void SetOnUpgradeCallback(const Callback<int, Vec3>& onUpgrade) = 0;  // also gets the number of levels
    // Called if the player cannot afford an upgrade.
    virtual void SetOnUpgradeFailCallback(const Callback<>& onUpgradeFail) = 0;

    virtual void SetIncomeFill(float share) = 0;
    virtual void SetIncomeFillCapped(bool capped) = 0;  // With `capped`, cycles pass too fast to be shown.
    virtual void Refresh(const IncomeGeneratorInstance& generator, double currentFunds, bool freeCoinMode,
                         double boost) = 0;
    virtual void SetIdPos(GridVector idPos) = 0;
    virtual void PlayIncomeCrit(double critAmount) = 0;
    virtual void HideIncomeCrit() = 0;

protected:
    ~IIncomeGeneratorView() = default;
};
