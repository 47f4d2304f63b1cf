#include "shop/purchases/DeliveredOrderLedger.h"

#include <algorithm>
#include <utility>

#include "core/save/IPlayerDataService.h"
#include "core/save/data/IAPSaveData.h"

// The stores resend an order only until it is confirmed, so old ids can be dropped.
static constexpr size_t keptOrders = 200;

std::vector<std::string>& DeliveredOrderLedger::DeliveredOrders() const {
    return _playerDataService->Section<IAPSaveData>()->DeliveredOrders;
}

bool DeliveredOrderLedger::IsDelivered(std::string_view orderId) const {
    return std::ranges::count(DeliveredOrders(), orderId);
}

SaveTransaction DeliveredOrderLedger::BeginDelivery(const PaidOrder& order, std::string source) {
    if (IsDelivered(order.OrderId)) return {};
    SaveTransaction save(SaveGameEvent{.ForceSave = true, .HasPlayed = true, .Source = std::move(source)});
    Note(order.OrderId);
    if (!order.ProductId.empty()) _playerDataService->Section<IAPSaveData>()->NotePaid(order);
    _hasJustSaved = true;
    return save;
}

void DeliveredOrderLedger::Note(const std::string& orderId) {
    if (IsDelivered(orderId)) return;
    std::vector<std::string>& orders = DeliveredOrders();
    if (orders.size() >= keptOrders) orders.erase(orders.begin());
    orders.push_back(orderId);
}

std::vector<PaidOrder> DeliveredOrderLedger::MissingOrders() const {
    std::vector<PaidOrder> orders = _playerDataService->Section<IAPSaveData>()->PaidOrders;
    std::erase_if(orders, [this](const PaidOrder& order) { return IsDelivered(order.OrderId); });
    return orders;
}

// Saves again in case an earlier save failed. Not needed right after a delivery, which saves the game itself.
Task<bool> DeliveredOrderLedger::EnsureSaved() {
    if (!std::exchange(_hasJustSaved, false))
        publish(SaveGameEvent{.ForceSave = true, .Source = "DeliveredOrderLedger"});
    return _playerDataService->WaitUntilSaved();
}
