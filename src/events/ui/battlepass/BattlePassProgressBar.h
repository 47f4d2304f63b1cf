#pragma once
#include "engine/scene/scene.h"

class BattlePassTierBadge;
class FillBar;
class Label;
struct BattlePassThemeSettings;

// The bar at the top of the battle pass screen: the points of the current step, and the badge to which the step leads.
class BattlePassProgressBar : public Component {
public:
    void Show(const BattlePassThemeSettings& theme, double points, bool hasPremium);

protected:
    Ref<FillBar> progressBar;
    Ref<Label> progressBarText;
    Ref<BattlePassTierBadge> progressLevel;
};
