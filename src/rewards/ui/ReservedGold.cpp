#include "rewards/ui/ReservedGold.h"

#include <utility>

#include "engine/scene/scene.h"
#include "hud/api/HudMessages.h"

void ReservedGold::Add(double amount) {
    _amount += amount;
    publish(SetUICurrencyReserveEvent{CurrencyTypes::Gold, amount});
}

void ReservedGold::FlyFrom(const SceneObject& element) {
    if (_amount == 0) return;
    publish(ReleaseReserveHudCurrencyEvent{
        .Amount = std::exchange(_amount, 0), .ShowFlyout = true, .Pos = element.position()});
}

void ReservedGold::Release() {
    if (_amount != 0) publish(ReleaseReserveHudCurrencyEvent{.Amount = std::exchange(_amount, 0)});
}
