#include "analytics/api/TransactionAnalyticEvent.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/PlayerCurrencies.h"
#include "core/text/NumberText.h"
#include "debug/console/PrintoutBuilder.h"
#include "debug/pages/level/BaseLevelDebugOptions.h"
#include "debug/pages/rewards/AmountCodes.h"
#include "engine/world/world_view.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "presentation/camera/CameraController.h"
#include "rewards/refills/StoreSettings.h"
#include "shop/api/NotEnoughMessages.h"

static void PrintBridgingRates(const GemBridgingConversionRatesData& rates) {
    PrintoutBuilder out;
    const auto heading = [&](std::string_view title) -> PrintoutBuilder& { return out.rule(62).line(title).rule(62); };
    out.line("Gem Conversion Rates");
    heading("Currencies").row("Elixir", rates.GemsForElixir).row("Syrup", rates.GemsForSyrup);
    heading("Cards")
        .row("Common Cards", rates.GemsForCommonCard)
        .row("Rare Cards", rates.GemsForRareCard)
        .row("Epic Cards", rates.GemsForEpicCard)
        .row("Legendary Cards", rates.GemsForLegendaryCard)
        .row("Exclusive Cards", rates.GemsForSpecialCard);
    heading("Consumables").row("1M Time Skip", rates.GemsForTimeSkipMinute);
    heading("Magic Wumble Shards")
        .row("Rare Shards", rates.GemsForRareShards)
        .row("Epic Shards", rates.GemsForEpicShards)
        .row("Legendary Shards", rates.GemsForLegendaryShards);
    out.print();
}

// Debug page that grants and removes gold, gems and other currencies.
class CurrencyDebugs : public BaseLevelDebugOptions {
public:
    CurrencyDebugs();

private:
    double Owned(CurrencyTypes currency) const { return _playerCurrencies->GetCurrency(currency); }
    double AutomatedIncome() const;
    void GiveCurrency();
    void PrintCurrenciesCount() const;

    float _minsOfAutomedToCalculate = 0, _currencyToConvert = 0;
    CurrencyTypes _selectedCurrencyType = CurrencyTypes::Gem;
    std::string _currencyAmount = "0";
    int _notEnoughGemsRequired = 1;
    bool _allowNotEnoughGemsStoreShortcut = true;
    Inject<IncomeGeneratorFactory> _generators;
    Inject<CameraController> _camera;
};
DEBUG_PAGE(CurrencyDebugs, Level)

CurrencyDebugs::CurrencyDebugs() {
    using enum CurrencyTypes;
    category("Currency Options");
    field(
        "FreePurchaseMode", [this] { return _playerCurrencies->IsFreePurchaseModeActive(); },
        [](bool isFree) { publish(DebugCurrencyValueChangedEvent{.FreeCoinPurchaseMode = isFree}); });
    button("PrintCurrenciesCount", &CurrencyDebugs::PrintCurrenciesCount);
    button("PrintGemBridgingConversionRates",
           [this] { PrintBridgingRates(Settings<StoreSettings>().GemBridgingConversionRates); });
    value("GoldCurrency", [this] { return ToAbbreviatedString(Owned(Gold), {}, -1, FixedSymbols); });
    for (const CurrencyTypes currency : {Elixir, Gem, Syrup})
        value(enumName(currency) + "Currency",
              [this, currency] { return ToNormalSeparatorString(Owned(currency), FixedSymbols); });
    value("AutomatedGoldIncomePerSecond", &CurrencyDebugs::AutomatedIncome);
    value("AutomatedGoldOutput",
          [this] { return FormatWithSuffix(AutomatedIncome() * 60 * _minsOfAutomedToCalculate); });
    field("MinsOfAutomedToCalculate", _minsOfAutomedToCalculate);
    field("CurrencyToConvert", _currencyToConvert);
    value("ConvertedAmount", [this] { return FormatWithSuffix(_currencyToConvert); });
    field("SelectedCurrencyType", _selectedCurrencyType);
    field("CurrencyAmount", _currencyAmount);
    button("GiveCurrency", &CurrencyDebugs::GiveCurrency);
    button("RemoveCurrency", [this] {
        _playerCurrencies->Purchase(
            _selectedCurrencyType, std::min(Owned(_selectedCurrencyType), GetScientificNotationValue(_currencyAmount)));
    });
    button("RemoveAllCurrencies", [this] {
        for (const CurrencyTypes currency : {Elixir, Gem, Gold, Flag, Trophy, Syrup})
            _playerCurrencies->Purchase(currency, Owned(currency));
    });
    field("NotEnoughGemsRequired", _notEnoughGemsRequired);
    field("AllowNotEnoughGemsStoreShortcut", _allowNotEnoughGemsStoreShortcut);
    button("ShowNotEnoughGemsPopup", [this] {
        publish(UIShowNotEnoughGemsPopupEvent{.GemsNeeded = double(_notEnoughGemsRequired),
                                              .HideStoreShortcut = !_allowNotEnoughGemsStoreShortcut,
                                              .PurchaseSource = "Debug"});
    });
}

double CurrencyDebugs::AutomatedIncome() const {
    double sum = 0;
    for (int i = 0; i < _generators->TotalIncomeGenerators(); ++i) {
        const IncomeGeneratorInstance& generator = (*_generators)[i];
        if (generator.GeneratorState() == IncomeGeneratorStates::Automated) sum += generator.GetIncomePerSecond(false);
    }
    return sum;
}

void CurrencyDebugs::GiveCurrency() {
    const double amount = GetScientificNotationValue(_currencyAmount);
    const Vec3 camera = _camera->WorldCamera->object().position();
    publish(TransactionAnalyticEvent{.TransactionClassification = TransactionClassificationTypes::FromCheatMenu,
                                     .ProductDetails = {.ProductRef = CurrencyAmounts(_selectedCurrencyType, amount)}});
    publish(GrantCurrencyEvent{.Type = _selectedCurrencyType,
                               .Amount = amount,
                               .ShowFlyout = true,
                               .Pos = {camera.x, 0, camera.z + 5},
                               .CollectionMethod = CollectionMethodTypes::FromBuilding_Automated});
}

void CurrencyDebugs::PrintCurrenciesCount() const {
    using enum CurrencyTypes;
    PrintoutBuilder()
        .line("OWNED CAMPAIGN CURRENCIES:")
        .row("Gold", Owned(Gold))
        .row("Elixir", Owned(Elixir))
        .row("Gems", Owned(Gem))
        .row("Syrup", Owned(Syrup))
        .row("Flags", Owned(Flag))
        .row("Trophies", Owned(Trophy))
        .print();
}
