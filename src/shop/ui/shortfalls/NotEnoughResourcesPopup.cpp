#include "collections/api/IMetaWumbleInfo.h"
#include "collections/api/MetaWumbleMessages.h"
#include "core/application/InjectFromLevel.h"
#include "core/config/ConfigService.h"
#include "core/config/GlobalElementRegister.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/PlayerCurrencies.h"
#include "core/save/SaveHolds.h"
#include "core/text/NumberText.h"
#include "engine/base/error.h"
#include "presentation/haptics/HapticsService.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/ShortfallMessages.h"
#include "rewards/cards/CardInstance.h"
#include "rewards/cards/CardService.h"
#include "rewards/prices/GemPrices.h"
#include "rewards/ui/BuyWithGemsPopup.h"
#include "shop/api/NotEnoughMessages.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/ui/cards/GemPricedGoodsDisplay.h"
#include "ui/panels/OpenedBy.h"
#include "ui/settings/UICardsSettings.h"
#include "ui/settings/UICurrencySettings.h"
#include "ui/settings/UIMetaWumbleSettings.h"
#include "ui/widgets/ThemedHeadings.h"
#include "ui/widgets/tiles/RewardTile.h"

namespace {
// Sells the resources that the player is missing for an upgrade: currency, and copies of a card or Wumble.
class NotEnoughResourcesPopup : public BuyWithGemsPopup {
public:
    void OnShowPopup(const UIShowNotEnoughResourcesPopupEvent& missing);
    void UI_BuyResource();

protected:
    Ref<RewardTile> missingElixirs, missingCards;
    Ref<UILocLabelTextMesh> btnTextDefault;
    Ref<TitleHeaderUI> titleHeaderUI;

private:
    // One of the missing resources. Each one is paid for separately.
    struct Part {
        std::string Name;  // for analytics
        int Count = 0, Cost = 0;
        Callback<> Grant;
    };
    void Add(RewardTile& tile, const std::string& icon, Part part);
    void AddCurrency();
    void AddCards(const CardCopies& cards);
    void AddShards(const MetaWumbleCopies& shards);
    void GrantCurrency();
    double TotalCost() const;

    Inject<ConfigService> _configService;
    InjectFromLevel<GlobalElementRegister> _elements;
    InjectFromLevel<GemPrices> _prices;
    InjectFromLevel<CardService> _cardService;
    InjectFromLevel<IMetaWumbleInfo> _wumbles;
    UIShowNotEnoughResourcesPopupEvent _args;
    std::vector<Part> _parts;
};

void NotEnoughResourcesPopup::OnShowPopup(const UIShowNotEnoughResourcesPopupEvent& missing) {
    _args = missing;
    _parts.clear();
    missingElixirs->object().setActive(false);
    missingCards->object().setActive(false);
    if (missing.MissingCurrencyCount > 0) AddCurrency();
    if (const auto& cards = missing.MissingCardsCount; cards && cards->Amount > 0) AddCards(*cards);
    if (const auto& shards = missing.MissingMetaWumbleCount; shards && shards->Amount > 0) AddShards(*shards);
    btnTextDefault->Set(CurrencyText(CurrencyTypes::Gem, TotalCost()));
    titleHeaderUI->Refresh();
    ShowPopup();
}

void NotEnoughResourcesPopup::Add(RewardTile& tile, const std::string& icon, Part part) {
    tile.object().setActive(true);
    tile.Show({icon, ToNormalSeparatorString(part.Count)});
    _parts.push_back(std::move(part));
}

void NotEnoughResourcesPopup::AddCurrency() {
    const CurrencyTypes currency = _args.MissingCurrency;
    const int count = _args.MissingCurrencyCount;
    Add(*missingElixirs, _configService->NeedDynamicConfig<UICurrencySettings>().GetCurrency(currency).CurrencySpriteId,
        {std::string(enumName(currency)), count, _prices->CalculateGemCostForElixirs(currency, count),
         callback(&NotEnoughResourcesPopup::GrantCurrency)});
}

void NotEnoughResourcesPopup::GrantCurrency() {
    publish(GrantCurrencyEvent{.Type = _args.MissingCurrency,
                               .Amount = double(_args.MissingCurrencyCount),
                               .ScreenSpace = true,
                               .CollectionMethod = CollectionMethodTypes::FromElixirPurchase});
}

void NotEnoughResourcesPopup::AddCards(const CardCopies& cards) {
    const CardInstance* card = _cardService->GetCardInstance(cards.Id);
    if (!card) throw Error("[NotEnoughResourcesPopup] There is no card '{}'", cards.Id);
    const CardRarityTypes rarity = card->CardRarity();
    Add(*missingCards, _configService->NeedDynamicConfig<UICardsSettings>().GetCardRarity(rarity).CardIconSpriteId,
        {cards.Id, cards.Amount, _prices->CalculateGemCostForCard(rarity, cards.Amount),
         callback([this] { publish(GrantCardsEvent{{*_args.MissingCardsCount}}); })});
}

void NotEnoughResourcesPopup::AddShards(const MetaWumbleCopies& shards) {
    const auto wumble = _wumbles->TryGetHolding(shards.Id, "");
    if (!wumble) throw Error("[NotEnoughResourcesPopup] There is no Wumble {}", int(shards.Id));
    const auto& looks = _configService->NeedDynamicConfig<UIMetaWumbleSettings>();
    Add(*missingCards, looks.GetRarityGroup(wumble->Rarity).IconSpriteId,
        {_elements->GetElementName(shards.Id), shards.Amount,
         _prices->CalculateGemCostForMetaWumbles(wumble->Rarity, shards.Amount), callback([this] {
             publish(GrantMetaWumbleEvent{.AllMetaWumblesToGrant = {*_args.MissingMetaWumbleCount}});
         })});
}

double NotEnoughResourcesPopup::TotalCost() const {
    double total = 0;
    for (const Part& part : _parts) total += part.Cost;
    return total;
}

void NotEnoughResourcesPopup::UI_BuyResource() {
    if (!IsShown()) return;
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
    if (!CheckAffordableInTime(TotalCost(), _args.PurchaseSource + "|NotEnoughResourcesPopup")) return;
    OrderedMap<std::string, double> product;
    for (const Part& part : _parts) product[part.Name] = part.Count;
    ReportPurchase(TransactionClassificationTypes::FromBridging, product, TotalCost());
    {
        const SaveTransaction save("UI_BuyResource");
        for (const Part& part : _parts) _playerCurrencies->Purchase(CurrencyTypes::Gem, part.Cost, part.Grant);
    }
    UI_ClosePopup_Cancel();
    publish(MissingResourcesPurchasedEvent{_args.Asker});
}
}  // namespace

CONTENT(NotEnoughResourcesPopup, BASE(BuyWithGemsPopup), missingElixirs, missingCards, btnTextDefault, titleHeaderUI,
        ACTION(UI_BuyResource))
OPENED_BY(NotEnoughResourcesPopup, POPUP_NOT_ENOUGH_RESOURCES, UIShowNotEnoughResourcesPopupEvent)
