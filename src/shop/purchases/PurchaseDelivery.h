#pragma once
#include "core/save/SaveHolds.h"
#include "core/save/data/IAPSaveData.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

class IPlayerDataService;

// The one way in which something that was paid gets to the player, whoever has heard of it. The order's id is noted in
// the same save as its rewards, and the seller is told only when that is on the disk. So wherever the game is killed,
// either the seller still has the order and the save nothing of it, or the save has all and knows so.
//
//     if (const OneSave save = _delivery->Begin({orderId, productId}, "Shop")) Grant();
//     if (co_await _delivery->IsOnTheDisk()) Confirm(orderId);
class PurchaseDelivery : public Living {
public:
    bool IsDelivered(std::string_view orderId) const;
    // Notes the order, and holds all saves back while its rewards are granted. Empty when it was delivered before.
    OneSave Begin(const PaidOrder& order, std::string source);
    std::vector<PaidOrder> MissingOrders() const;  // which were delivered in a game that this one has replaced
    void Note(const std::string& orderId);         // of something that is given within another OneSave
    Task<bool> IsOnTheDisk();                      // all that was delivered so far

private:
    std::vector<std::string>& DeliveredOrders() const;

    Inject<IPlayerDataService> _playerDataService;
    bool _hasJustSaved = false;
};
