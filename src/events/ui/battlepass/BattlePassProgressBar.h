#pragma once
#include "engine/scene/scene.h"

class BattlePassTierBadge;
class FillBar;
class Label;
struct BattlePassThemeSettings;

// The bar at the top of the battle pass screen. Shows the points towards the next tier or bonus stage, and its badge.
class BattlePassProgressBar : public Component {
public:
    void Show(const BattlePassThemeSettings& theme, double points, bool hasPremium);

protected:
    Ref<FillBar> progressBar;
    Ref<Label> progressBarText;
    Ref<BattlePassTierBadge> progressLevel;
};
