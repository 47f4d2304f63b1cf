#include "rewards/ui/UndisplayedGold.h"

#include <utility>

#include "engine/scene/scene.h"
#include "hud/api/HudMessages.h"

void UndisplayedGold::Add(double amount) {
    _amount += amount;
    publish(SetUICurrencyReserveEvent{CurrencyTypes::Gold, amount});
}

void UndisplayedGold::FlyFrom(const SceneObject& element) {
    if (_amount == 0) return;
    publish(ReleaseReserveHudCurrencyEvent{
        .Amount = std::exchange(_amount, 0), .ShowFlyout = true, .Pos = element.position()});
}

void UndisplayedGold::Release() {
    if (_amount != 0) publish(ReleaseReserveHudCurrencyEvent{.Amount = std::exchange(_amount, 0)});
}
