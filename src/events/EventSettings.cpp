#include "events/BattlePassThemeSettings.h"
#include "events/GlobalLTESettings.h"
#include "events/api/LTESettings.h"

CONTENT(BattlePassThemeSettings, BattlePassThemeId)
CONTENT(GlobalLTESettings, AllowAutoReEnteringLTEs)
CONTENT(LTESettings, LTEID, DisplayName, DescriptionName)
