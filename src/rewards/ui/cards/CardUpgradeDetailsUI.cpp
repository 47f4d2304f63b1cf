#include "rewards/ui/cards/CardUpgradeDetailsUI.h"

#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/text/ColorString.h"
#include "core/text/NumberText.h"
#include "core/text/StatText.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/canvas/button.h"
#include "hud/api/HudMessages.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/CardPopupMessages.h"
#include "rewards/api/ShortfallMessages.h"
#include "rewards/cards/CardInstance.h"
#include "rewards/cards/TreatBoxService.h"
#include "shop/api/NotEnoughMessages.h"
#include "ui/panels/UIPanel.h"
#include "ui/settings/UICardsSettings.h"
#include "ui/settings/UICurrencySettings.h"
#include "ui/settings/UISettings.h"

CONTENT(CardUpgradeDetailsUI, incomeModifierText, upgradeRequirementText, statUpgradedText, visitStoreText, lockedText,
        visitStoreButton, upgradeButton, upgradableGroup, notOwnedGroup, lockedGroup, maxLevelGroup, upgradedValueColor,
        ACTION(UI_UpgradeCard), ACTION(ShowShopPanel))

std::string CardValueText(const CardInstance& card, double value) {
    const InjectFromLevel<TreatBoxService> treatBoxes;
    const CardStatTypes stat = card.CardStatType();
    return GetStatValueText(stat, treatBoxes ? treatBoxes->GetCardVisualValue(stat, value) : value);
}

void CardUpgradeDetailsUI::Awake() {
    on([this](const MissingResourcesPurchasedEvent& bought) {
        if (bought.Asker == this && running() && _card) Upgrade();
    });
}

void CardUpgradeDetailsUI::SetCardData(CardInstance& card, const std::string& source, const std::string& configOverride,
                                       bool hideUpgradeOption) {
    _card = &card;
    _source = source;
    _configOverride = configOverride;
    _hideUpgradeState = hideUpgradeOption;
    UpdateUI();
}

void CardUpgradeDetailsUI::UpdateUI() {
    if (!_card) return;
    const bool isOfAnotherCampaign = _configOverride == ConfigService::DEFAULT_ID && _activeCampaign->IsEvent();
    const bool showsNext = _card->OwnsCard() && !_card->IsMaxLevel() && !_hideUpgradeState && !isOfAnotherCampaign;
    ShowValues(showsNext);
    ShowRequirements();
    ShowHowToGetIt();
    upgradableGroup->setActive(showsNext);
    notOwnedGroup->setActive(!_card->OwnsCard() && !_card->Locked());
    lockedGroup->setActive(_card->Locked());
    maxLevelGroup->setActive(_card->IsMaxLevel());
}

void CardUpgradeDetailsUI::ShowValues(bool withNext) {
    std::string text = CardValueText(*_card, _card->GetCurrentValueModifier());
    if (withNext) {
        const std::string next = CardValueText(*_card, _card->GetNextValueModifier());
        text += " <sprite name=right_arrow> " + ColorString(next, upgradedValueColor);
    }
    statUpgradedText->Set(_card->CardData().CardValueName);
    incomeModifierText->SetTextDirectly(text);
}

void CardUpgradeDetailsUI::ShowRequirements() {
    const CardInstance& card = *_card;
    const bool gemsCanHelp = card.CanResourceBridge() && !_salesDeadline.HasPassed() &&
                             (card.CanResourceBridgeCards() || card.HasEnoughCardsToUpgrade());
    upgradeButton->setInteractable(card.CanUpgrade() || gemsCanHelp);

    const auto& looks = _configService->GetGlobalConfig<UISettings>();
    const auto& cardLooks = _configService->NeedDynamicConfig<UICardsSettings>(_configOverride);
    const auto& currencyLooks = _configService->NeedDynamicConfig<UICurrencySettings>(_configOverride);
    const std::string copies = looks.CostText(
        cardLooks.GetCardRarity(card.CardRarity()).RarityTextAtlasName,
        ToNormalSeparatorString(card.CardAmount()) + "/" + ToNormalSeparatorString(card.GetNextUpgradeCostCards()),
        card.HasEnoughCardsToUpgrade());
    const std::string price =
        looks.CostText(currencyLooks.GetCurrency(card.CurrencyToUpgrade()).CurrencyTextAtlasName,
                       ToNormalSeparatorString(card.GetNextUpgradeCostCurrency()), card.HasEnoughCurrencyToUpgrade());
    upgradeRequirementText->SetTextDirectly(copies + " " + price);
}

void CardUpgradeDetailsUI::ShowHowToGetIt() {
    if (!_card->IsManuallyUnlocked())
        lockedText->Set({LocID("Unlock_AtQuarry_rlzdhx9"), {std::to_string(_card->UnlockLevel())}});
    else
        lockedText->Set(_card->HowToUnlockMessage() ? _card->HowToUnlockMessage() : LocID("Card_Locked_bafpggc"));
    const bool hasStore = _unlocks && _unlocks->CheckIsUnlocked(SystemUnlockingTypes::Store);
    visitStoreButton->setInteractable(hasStore);
    visitStoreText->Set(LocID(hasStore ? "Shop_Visit_mqzakpl" : "Shop_Locked_nsghpkk"));
}

void CardUpgradeDetailsUI::UI_UpgradeCard() {
    if (!_card) return;
    if (_card->HasEnoughCardsToUpgrade() && _card->HasEnoughCurrencyToUpgrade()) return Upgrade();
    publish(UIShowNotEnoughResourcesPopupEvent{
        .Asker = this,
        .MissingCardsCount = CardCopies{_card->CardID(), _card->GetMissingCardsToUpgrade()},
        .MissingCurrencyCount = _card->GetMissingCurrencyToUpgrade(),
        .MissingCurrency = _card->CurrencyToUpgrade(),
        .PurchaseSource = "CardUpgradePopup"});
}

void CardUpgradeDetailsUI::Upgrade() {
    publish(UIShowCardUpgradePopupEvent{
        .CardID = _card->CardID(), .Source = _source, .SpecialTags = _card->GetBadgingTags()});
    OnUpgraded();
    UpdateUI();
}

void CardUpgradeDetailsUI::ShowShopPanel() {
    if (auto* popup = object().getAbove<UIPanel>()) popup->UI_ClosePopup_Cancel();  // a popup would cover the shop
    publish(UIShowShopEvent{.group = ShopGroups::Chests});
}
