#include "ui/widgets/buttons/PriceButton.h"

#include "core/application/ServiceUtilities.h"
#include "core/config/ConfigService.h"
#include "core/text/NumberText.h"
#include "engine/base/need.h"
#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "ui/settings/SpriteAssetTypes.h"
#include "ui/settings/UICurrencySettings.h"
#include "ui/settings/UISettings.h"
#include "ui/widgets/buttons/ButtonColor.h"
#include "ui/widgets/buttons/PaidButton.h"

CONTENT(PriceButton, "price", _price)

void PriceButton::Awake() { PaidButton::On(need(object().get<Button>())); }

void PriceButton::Show(CurrencyTypes currency, double amount, bool isAffordable) {
    auto& config = ServiceUtilities::GetServiceItem<ConfigService>();
    const UICurrency& look = config.NeedDynamicConfig<UICurrencySettings>().GetCurrency(currency);
    const bool isGems = currency == CurrencyTypes::Gem;
    _price->setText(SpriteAssetTypes::GetAtlasSprite(look.CurrencyTextAtlasName) + " " +
                    (isGems ? ToNormalSeparatorString(amount) : ToAbbreviatedString(amount)));
    _price->setColor(isAffordable ? Color() : config.GetGlobalConfig<UISettings>().NotEnoughColor);
    const ButtonColor color = isGems ? ButtonColor::Pink : ButtonColor::Green;
    SetButtonColor(need(object().get<Button>()), isAffordable ? color : ButtonColor::Grey);
}
