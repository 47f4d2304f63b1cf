#pragma once
#include "engine/scene/scene.h"

class BattlePassTierBadge;
class FillBar;
class Label;
struct BattlePassThemeSettings;

// The bar at the head of the pass's screen: the points of the step that is being earned, and that step's badge.
class BattlePassProgressBar : public Component {
public:
    void Show(const BattlePassThemeSettings& theme, double points, bool hasPremium);

protected:
    Ref<FillBar> progressBar;
    Ref<Label> progressBarText;
    Ref<BattlePassTierBadge> progressLevel;
};
