#include "rewards/ui/CurrencyUIReward.h"

#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/inventory/ItemDisplayService.h"
#include "ui/widgets/AddressableImage.h"
#include "ui/widgets/ThemedHeadings.h"

CONTENT(CurrencyUIReward, currencyDisplayNameText, currencyImage, currencyAmountText, bannerTagUI)
CONTENT(MultiCurrencyRewardUI, AllCurrencies)

void CurrencyUIReward::SetCurrencyData(LocStruct currencyName, const std::string& currencySprite,
                                       std::string_view amountText) {
    Show(std::move(currencyName), currencySprite, amountText);
    if (bannerTagUI) bannerTagUI->Refresh();
}

void CurrencyUIReward::SetConsumableData(const DisplayValues& displayValues) {
    Show(displayValues.Title, displayValues.Icon, displayValues.DisplayText());
}

void CurrencyUIReward::SetCurrencyAmountText(std::string_view text) {
    if (currencyAmountText) currencyAmountText->SetTextDirectly(text);
}

void CurrencyUIReward::Show(LocStruct name, const std::string& sprite, std::string_view amountText) {
    currencyDisplayNameText->Set(std::move(name));
    SetCurrencyAmountText(amountText);
    if (!currencyImage) return;
    currencyImage->SetOverrideSprite("");
    currencyImage->SetSprite(sprite);
}
