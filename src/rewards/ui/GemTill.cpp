#include "rewards/ui/GemTill.h"

#include "core/save/PlayerCurrencies.h"
#include "core/save/PlayerLevels.h"
#include "hud/api/HudPanelIds.h"
#include "shop/api/NotEnoughMessages.h"
#include "ui/TollmarkUIPanelService.h"

bool GemTill::Refuse() const {
    _panels->HideAllExcept(TollmarkPanelIds::HUD);
    return false;
}

bool GemTill::MayPayInTime(double gems, const std::string& source, bool hidesShop) const {
    return _lastCall.IsOver() ? Refuse() : MayPay(gems, source, hidesShop);
}

bool GemTill::MayPay(double gems, const std::string& source, bool hidesShop) const {
    if (_playerLevels->IsEventOver()) return Refuse();
    if (_playerCurrencies->CanAfford(CurrencyTypes::Gem, gems)) return true;
    publish(UIShowNotEnoughGemsPopupEvent{.GemsNeeded = gems - _playerCurrencies->GetCurrency(CurrencyTypes::Gem),
                                          .HideStoreShortcut = hidesShop,
                                          .PurchaseSource = source});
    return false;
}
