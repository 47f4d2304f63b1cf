#include "rewards/ui/SecondChancePopup.h"

#include <utility>

#include "core/save/CurrencyMessages.h"
#include "core/save/PlayerCurrencies.h"
#include "hud/api/HudMessages.h"

void SecondChancePopup::OnInit() {
    on([this](const CurrencyUpdatedEvent&) {
        if (IsShown() && !_purchased) ShowPrices();
    });
}

void SecondChancePopup::ShowOffer() {
    _purchased = false;
    ShowPrices();
    ShowPopup();
}

void SecondChancePopup::OnShowCalled() { publish(DisableGoToButtonsEvent{true}); }

void SecondChancePopup::OnHideCalled() {
    publish(DisableGoToButtonsEvent{false});
    ClaimAnalyticEvent engagement{TransactionMethodTypes::SINK, enumName(_source), Json::object()};
    engagement.ClaimSourceParameters.set("PopUpEngagement", _purchased ? "PURCHASED" : "CLOSED");
    publish(engagement);
}

bool SecondChancePopup::CanAfford(int gems) const { return _playerCurrencies->CanAfford(CurrencyTypes::Gem, gems); }

bool SecondChancePopup::CheckCanBuy(int gems) const {
    return !_purchased && _paymentCheck.CheckAffordableInTime(gems, enumName(_source), /*hidesShop*/ true);
}

bool SecondChancePopup::Pay(int gems) {
    _playerCurrencies->Purchase(CurrencyTypes::Gem, gems, callback([this] { _purchased = true; }));
    return _purchased;
}

void SecondChancePopup::AddCost(Json& report, int gems) {
    report.set("cost", std::to_string(gems));
    report.set("costCur", enumName(CurrencyTypes::Gem));
}

void SecondChancePopup::ReportPurchase(int gems, TransactionProduct product, Json rewards, Json parameters) const {
    publish(TransactionAnalyticEvent{.TransactionClassification = _source,
                                     .TransactionMethod = TransactionMethodTypes::SINK,
                                     .ProductDetails = {.ProductRef = std::move(product)},
                                     .PricePaid = CurrencyAmounts(CurrencyTypes::Gem, gems)});
    publish(
        ClaimAnalyticEvent{TransactionMethodTypes::SINK, enumName(_source), std::move(parameters), std::move(rewards)});
}

void SecondChancePopup::ReportReactivation(int gems, const char* name) const {
    Json rewards = Json::object();
    rewards.set("r1", name);
    AddCost(rewards, gems);
    ReportPurchase(gems, {}, std::move(rewards));
}
