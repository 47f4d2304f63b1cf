#include "shop/ui/cards/GemPricedGoodsDisplay.h"

#include "backend/client/util/StringExtensions.h"
#include "core/application/ServiceUtilities.h"
#include "core/config/ConfigService.h"
#include "core/text/NumberText.h"
#include "rewards/inventory/ItemDisplayService.h"
#include "rewards/inventory/TestGroupVariantScalerService.h"
#include "rewards/refills/StoreSettings.h"
#include "ui/settings/SpriteAssetTypes.h"
#include "ui/settings/UICurrencySettings.h"

LocStruct AmountText(double amount) { return {LocID("Amount_cub0rco"), {ToNormalSeparatorString(amount)}}; }

LocStruct CurrencyText(CurrencyTypes currency, double amount) {
    const auto& looks = ServiceUtilities::GetServiceItem<ConfigService>().NeedDynamicConfig<UICurrencySettings>();
    const std::string icon = SpriteAssetTypes::GetAtlasSprite(looks.GetCurrency(currency).CurrencyTextAtlasName);
    return {LocID("Amount_cub0rco"), {icon + " " + ToNormalSeparatorString(amount)}};
}

VariantSet ScaledItemsOf(const ConsumableSettingsData& entry) {
    VariantSet items;
    ServiceUtilities::GetServiceItem<TestGroupVariantScalerService>().TryScale(entry.Item->Id, entry.Quantity, items);
    return items;
}

void GemPricedGoodsDisplay::Show(const GemPricedReward& elixir) const {
    Name->Set(elixir.DisplayName);
    Amount->Set(
        CurrencyText(CurrencyTypes::Elixir, elixir.Reward->RewardHolder.GetRewardType<RewardCurrency>()->Amount));
    Cost->Set(CurrencyText(CurrencyTypes::Gem, elixir.GemCost));
    Icon->SetSprite(elixir.IconAddress);
}

void GemPricedGoodsDisplay::Show(const ConsumableSettingsData& items) const {
    const DisplayValues look =
        ServiceUtilities::GetServiceItem<ItemDisplayService>().GetDisplayValues(ScaledItemsOf(items));
    Name->Set(items.DisplayName ? items.DisplayName : items.Item->Title);
    Amount->SetTextDirectly(look.DisplayText());
    Cost->Set(CurrencyText(CurrencyTypes::Gem, items.GemCost));
    Icon->SetSprite(Trimmed(items.IconAddress).empty() ? look.Icon : items.IconAddress);
}
