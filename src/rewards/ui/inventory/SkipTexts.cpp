#include "rewards/ui/inventory/SkipTexts.h"

#include "core/config/ConfigService.h"
#include "core/text/NumberAndTimeSymbols.h"
#include "core/text/NumberText.h"
#include "ui/settings/SpriteAssetTypes.h"
#include "ui/settings/UICurrencySettings.h"

namespace SkipTexts {

static const std::string& GoldIcon(ConfigService& config) {
    return config.NeedDynamicConfig<UICurrencySettings>().GetCurrency(CurrencyTypes::Gold).CurrencyTextAtlasName;
}

std::string Duration(float seconds, TimeFormatOptions format, int maxUnits) {
    if (seconds < 1) return "0" + PlayersSymbols->TimeUnits[5];  // "0s"
    return GetFormattedTimeFromSeconds(seconds, format, maxUnits, false, true);
}

std::string Gold(ConfigService& config, double amount) {
    return SpriteAssetTypes::GetAtlasSprite(GoldIcon(config)) + " " + ToAbbreviatedString(amount);
}

std::vector<LocSubstring> GoldSubstrings(ConfigService& config, double amount) {
    return {GoldIcon(config), ToAbbreviatedString(amount)};
}

}  // namespace SkipTexts
