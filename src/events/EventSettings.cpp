#include "events/BattlePassThemeSettings.h"
#include "events/GlobalLTESettings.h"
#include "events/LTESettings.h"

CONTENT(BattlePassThemeSettings, BattlePassThemeId)
CONTENT(GlobalLTESettings, AllowAutoReEnteringLTEs)
CONTENT(LTESettings, LTEID)
