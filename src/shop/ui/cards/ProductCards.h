#pragma once
#include "core/application/InjectFromLevel.h"
#include "core/types/OfferTypes.h"
#include "engine/base/task.h"
#include "shop/ui/cards/GemPricedGoodsDisplay.h"

class CampaignProgress;
class ConfigService;
class IAPService;
class OpenChestUI;
class StorePrice;
class UIRotate;
class XsollaService;
struct IAPDareDiriData;
struct IAPData;
struct IAPGemData;
struct RewardChest;

inline constexpr const char* SHOP_PURCHASE_SOURCE = "pnl_store";  // for analytics

// Base class of most shop cards (widget shop/cards/Tile). Shows the card's background, which an event can replace.
class ShopCard : public Component {
protected:
    void ShowBackground(std::string_view campaign = "");

    Ref<AddressableImage> backgroundImage;

private:
    Inject<ConfigService> _configService;
};

// A card that sells a product for real money. IAPService runs the purchase, so it continues even if the card is
// destroyed.
class IAPCard : public ShopCard {
public:
    const IAPData* Data = nullptr;

protected:
    void ShowProduct(const IAPData& product, std::string purchaseSource);
    Task<bool> PurchaseInStore();

    Ref<UILocLabelTextMesh> nameText, amountText;
    Ref<AddressableImage> icon;
    Ref<StorePrice> price;
    std::string _purchaseSource;

private:
    Inject<IAPService> _iapService;
};

// Sells a gem pack, from the store or the web shop.
class IAPGemCardUI : public IAPCard {
public:
    void SetContent(const IAPGemData& pack, OfferPurchaseTypes forcePurchaseType, std::string purchaseSource);
    void UI_PurchaseGems();
    void UI_Info();

    Callback<const IAPData&> OnPurchased;  // called after a successful purchase in the platform's store

protected:
    Ref<SceneObject> popularBanner, bestValueBanner, bonusBadge;
    Ref<UIRotate> bestValueRays;  // rotate while the banner is shown
    Ref<UILocLabelTextMesh> bonusText;
    Ref<OpenChestUI> chestPicture;  // `chestPicture` and `infoButton` may be missing
    Ref<SceneObject> infoButton;
    std::string plainFrame, popularFrame, bestValueFrame;

private:
    Task<> Purchase();

    InjectFromLevel<XsollaService> _xsollaService;
    OfferPurchaseTypes _forcePurchaseType{};
    const RewardChest* _rewardChest = nullptr;
    double _gems = 0;
};

// Sells a period of time in which the player can call bombs (dare diris), or can call them more often; see
// RewardDareDiriReduction.
class IAPDareDiriCardUI : public IAPCard {
public:
    void SetContent(const IAPDareDiriData& pack, std::string purchaseSource);
    void UI_PurchaseGems() { run(Purchase()); }
    void UI_Info();  // explains what the reward does

protected:
    Ref<SceneObject> discountBadge;
    Ref<UILocLabelTextMesh> discountText;

private:
    Task<> Purchase();
};

// Offers elixir for gems. A tap opens the popup that sells the elixir.
class PurchasableElixirCardUI : public ShopCard {
public:
    void SetElixirCardContent(const GemPricedReward& entry);
    void UI_ShowPurchasableElixirPopup();

protected:
    GemPricedGoodsDisplay goods;
};

// Offers items for gems. A tap opens the popup that sells the items.
class PurchasableItemCardUI : public ShopCard {
public:
    void SetContent(const ConsumableSettingsData& entry);
    void UI_ShowPurchasePopup();

protected:
    GemPricedGoodsDisplay goods;
};
