#pragma once
#include "core/save/SaveHolds.h"
#include "core/save/data/IAPSaveData.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

class IPlayerDataService;

// Prevents orders from the store or the web shop from being lost or delivered twice if the game is killed. An order's
// id is saved together with its rewards, and the order is confirmed to the store only once that save is on disk. Until
// then, the store still has the order.
//
//     if (const SaveTransaction save = _orderLedger->BeginDelivery({orderId, productId}, "Shop")) Grant();
//     if (co_await _orderLedger->EnsureSaved()) Confirm(orderId);
class DeliveredOrderLedger : public LivingObject {
public:
    bool IsDelivered(std::string_view orderId) const;
    // Records the order as delivered, and returns the SaveTransaction in which to grant its rewards. The transaction is
    // empty if the order was already delivered.
    SaveTransaction BeginDelivery(const PaidOrder& order, std::string source);
    // Returns paid orders that must be delivered again, because the save with their rewards was replaced by the current
    // one.
    std::vector<PaidOrder> MissingOrders() const;
    // Records the order as delivered. Call this within the SaveTransaction that grants its rewards.
    void Note(const std::string& orderId);
    // Waits until all deliveries so far are on disk. Returns false if the save could not be written, or if the cloud's
    // save may still replace it.
    Task<bool> EnsureSaved();

private:
    std::vector<std::string>& DeliveredOrders() const;

    Inject<IPlayerDataService> _playerDataService;
    bool _hasJustSaved = false;
};
