#pragma once
#include "core/save/SaveHolds.h"
#include "core/save/data/IAPSaveData.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

class IPlayerDataService;

// Orders of the store and the web shop reach the player through this class. An order's id is noted in the same save as
// its rewards, and the seller is told only when that save is on the disk. So whenever the game is killed, either the
// save has both the rewards and the order's id, or it has neither, and the seller still has the order.
//
//     if (const SaveTransaction save = _orderLedger->BeginDelivery({orderId, productId}, "Shop")) Grant();
//     if (co_await _orderLedger->EnsureSaved()) Confirm(orderId);
class DeliveredOrderLedger : public LivingObject {
public:
    bool IsDelivered(std::string_view orderId) const;
    // Notes the order, and holds all saves back while its rewards are granted. Returns an empty SaveTransaction when
    // the order was delivered before.
    SaveTransaction BeginDelivery(const PaidOrder& order, std::string source);
    // Returns paid orders whose rewards are missing from this save, as it has replaced the save that had them.
    std::vector<PaidOrder> MissingOrders() const;
    // Notes the order as delivered. Call this within the SaveTransaction that grants its rewards.
    void Note(const std::string& orderId);
    Task<bool> EnsureSaved();  // waits until all deliveries so far are saved; false if that fails

private:
    std::vector<std::string>& DeliveredOrders() const;

    Inject<IPlayerDataService> _playerDataService;
    bool _hasJustSaved = false;
};
