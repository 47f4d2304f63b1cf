#include "app/start/GameSettings.h"

#include "core/config/CampaignSettings.h"
#include "events/battlepass/BattlePassThemeSettings.h"

CONTENT(GameSettings, GlobalSettings, MainCampaignSettings, AllLteCampaignSettings, AllBattlePassThemeSettings)
