#include "events/BattlePassThemeSettings.h"

CONTENT(BattlePassThemeSettings, BattlePassThemeId)
