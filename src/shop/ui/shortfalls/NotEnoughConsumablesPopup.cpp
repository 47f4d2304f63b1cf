#include "core/application/InjectFromLevel.h"
#include "core/config/ConfigService.h"
#include "core/config/ToggleMapping.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/PlayerCurrencies.h"
#include "core/save/SaveHolds.h"
#include "core/text/DurationText.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "rewards/api/ShortfallMessages.h"
#include "rewards/inventory/InventoryService.h"
#include "rewards/inventory/InventorySettings.h"
#include "rewards/prices/GemPrices.h"
#include "rewards/ui/BuyWithGemsPopup.h"
#include "shop/api/OfferMessages.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/ui/cards/GemPricedGoodsDisplay.h"
#include "ui/panels/OpenedBy.h"
#include "ui/widgets/ThemedHeadings.h"

namespace {
// Sells the time skips that the player wants to use but does not have.
class NotEnoughConsumablesPopup : public BuyWithGemsPopup {
public:
    void OnShowPopup(const UIShowNotEnoughConsumablesPopupEvent& missing);
    void UI_Purchase();

protected:
    Ref<TitleHeaderUI> _titleHeaderUI;
    Ref<UILocLabelTextMesh> _costDisplay, _additionalCountDisplay;
    Ref<AddressableImage> _iconDisplay;
    std::vector<ToggleMapping<ItemArchetype>> _archetypeToggleMapping;
    std::string _timeSkipAdditionalCountFormat = "<color=green>+ {0}</color>";
    TimeFormatOptions _timeSkipFormatMethod = TimeFormatOptions::MostSignificantNumberOnly;

private:
    Inject<ConfigService> _configService;
    InjectFromLevel<GemPrices> _prices;
    InjectFromLevel<InventoryService> _inventory;
    const BaseItemVariant* _displayVariant = nullptr;
    int _missingCount = 0, _cost = 0;
    const Component* _asker = nullptr;
};

void NotEnoughConsumablesPopup::OnShowPopup(const UIShowNotEnoughConsumablesPopupEvent& missing) {
    const auto* variant = _configService->GetGlobalConfig<InventorySettings>().TryGetItemVariant(missing.VariantId);
    if (!variant)
        throw Error("[NotEnoughConsumablesPopup] Unable to find an item with the variant ID of {}", missing.VariantId);
    const auto* skip = dynamic_cast<const TimeSkipItemVariant*>(variant);
    if (!skip) {
        throw Error("[NotEnoughConsumablesPopup] Unable to determine display values for the item {}",
                    variant->ToString());
    }
    const float minutes = skip->SkipAmountMin * float(missing.MissingCount);
    _displayVariant = variant;
    _missingCount = missing.MissingCount;
    _asker = missing.Asker;
    _cost = _prices->CalculateGemCostForTimeSkip(minutes);

    SetActiveToggle(_archetypeToggleMapping, variant->Archetype(), true);
    _additionalCountDisplay->SetTextDirectly(
        format(_timeSkipAdditionalCountFormat,
               GetFormattedTimeFromSeconds(minutes * 60, _timeSkipFormatMethod, 4, false, true)));
    _costDisplay->Set(CurrencyText(CurrencyTypes::Gem, _cost));
    _iconDisplay->SetSprite(variant->Icon);
    _titleHeaderUI->Refresh();
    ShowPopup();
}

// Grants the items before charging the gems, so that the player does not pay if granting fails.
void NotEnoughConsumablesPopup::UI_Purchase() {
    if (!IsShown() || !CheckAffordable(_cost, "NotEnoughConsumablesPopup")) return;
    {
        const SaveTransaction save("BuyMissingItems");
        if (!_inventory->GrantItems(_displayVariant->Id, _missingCount))
            return logError("[NotEnoughConsumablesPopup] Unable to grant {}", _displayVariant->ToString());
        ReportPurchase(TransactionClassificationTypes::FromBridging,
                       OrderedMap<std::string, double>{{_displayVariant->name(), _missingCount}}, _cost);
        _playerCurrencies->Purchase(CurrencyTypes::Gem, _cost);
    }
    UI_ClosePopup_Cancel();
    publish(MissingResourcesPurchasedEvent{_asker});
}
}  // namespace

CONTENT(NotEnoughConsumablesPopup, BASE(BuyWithGemsPopup), _titleHeaderUI, _costDisplay, _additionalCountDisplay,
        _iconDisplay, _archetypeToggleMapping, _timeSkipAdditionalCountFormat, _timeSkipFormatMethod,
        ACTION(UI_Purchase))
OPENED_BY(NotEnoughConsumablesPopup, POPUP_NOT_ENOUGH_CONSUMABLES, UIShowNotEnoughConsumablesPopupEvent)
