#pragma once
#include "core/config/IDynamicConfig.h"
#include "engine/data/content.h"

// How one season of the battle pass looks. Its id names it among the settings.
struct BattlePassThemeSettings : AssetObject, IDynamicConfig {
    std::string BattlePassThemeId;
};
