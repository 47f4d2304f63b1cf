#include "rewards/ui/GemPaymentCheck.h"

#include "core/save/CampaignProgress.h"
#include "core/save/PlayerCurrencies.h"
#include "hud/api/HudPanelIds.h"
#include "shop/api/NotEnoughMessages.h"
#include "ui/TollmarkUIPanelService.h"

bool GemPaymentCheck::Refuse() const {
    _panels->HideAllExcept(TollmarkPanelIds::HUD);
    return false;
}

bool GemPaymentCheck::CheckAffordableInTime(double gems, const std::string& source, bool hidesShop) const {
    return _salesDeadline.HasPassed() ? Refuse() : CheckAffordable(gems, source, hidesShop);
}

bool GemPaymentCheck::CheckAffordable(double gems, const std::string& source, bool hidesShop) const {
    if (_campaignProgress->IsEventOver()) return Refuse();
    if (_playerCurrencies->CanAfford(CurrencyTypes::Gem, gems)) return true;
    publish(UIShowNotEnoughGemsPopupEvent{.GemsNeeded = gems - _playerCurrencies->GetCurrency(CurrencyTypes::Gem),
                                          .HideStoreShortcut = hidesShop,
                                          .PurchaseSource = source});
    return false;
}
