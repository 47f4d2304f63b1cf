#pragma once
#include "engine/scene/scene.h"
#include "localisation/LocStruct.h"

class AddressableImage;
class BannerTagUI;
class UILocLabelTextMesh;
struct DisplayValues;

// Shows an amount of a currency or item, with its name and icon. All elements except the name are optional.
class CurrencyUIReward : public Component {
public:
    void SetCurrencyData(LocStruct currencyName, const std::string& currencySprite, std::string_view amountText);
    void SetConsumableData(const DisplayValues& displayValues);
    void SetCurrencyAmountText(std::string_view text);

    double CurrencyAmount = 0;  // not displayed; stored for the caller

protected:
    Ref<UILocLabelTextMesh> currencyDisplayNameText, currencyAmountText;
    Ref<AddressableImage> currencyImage;
    Ref<BannerTagUI> bannerTagUI;

private:
    void Show(LocStruct name, const std::string& sprite, std::string_view amountText);
};

// Several CurrencyUIRewards, stacked vertically.
class MultiCurrencyRewardUI : public Component {
public:
    std::vector<Ref<CurrencyUIReward>> AllCurrencies;
};
