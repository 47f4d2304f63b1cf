#include "events/ui/battlepass/BattlePassProgressBar.h"

#include "core/util/Numbers.h"
#include "engine/base/format.h"
#include "engine/canvas/label.h"
#include "engine/scene/prefab.h"
#include "events/battlepass/BattlePassThemeSettings.h"
#include "events/ui/battlepass/BattlePassMarks.h"
#include "ui/widgets/FillBar.h"

CONTENT(BattlePassProgressBar, progressBar, progressBarText, progressLevel)

void BattlePassProgressBar::Show(const BattlePassThemeSettings& theme, double points, bool hasPremium) {
    const UnlockedTiers reach = theme.GetUnlockedTiers(points);
    progressBar->SetAmount(reach.ShareOfStep(points));
    progressBarText->setText(
        format("{} / {}", Truncate<int>(points - reach.StepStartPoints), reach.StepEndPoints - reach.StepStartPoints));
    progressLevel->SetNumber(reach.Steps());
    progressLevel->SetLook(theme, false, hasPremium);
}
