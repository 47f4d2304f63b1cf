#pragma once
#include "backend/inventory/PlayFabInventory.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "rewards/api/RewardResults.h"

class ConfigService;
class DeliveredOrderLedger;
class GameStateService;
class IApplicationService;
class IAPService;
class IPlayerDataService;
class IRewardGrantingService;
class ITimeService;
class IWebShop;
class NewsScheduler;
class SystemUnlockingService;
struct GlobalXsollaSettings;
struct IAPData;

// The game's side of the web shop: it leads to the page on which the player pays, finds what they have bought in their
// inventory on the backend, and reminds them of the shop when gems run low. It lives as long as a level.
class XsollaService : public LivingObject {
public:
    XsollaService();

    bool IsAvailable() const;

    // Opens the page on which the player pays for the product, even if the task is ended. The player claims the product
    // later.
    Task<> BuyOnXsolla(const IAPData& data, std::string source, std::string offerID = "");
    Task<bool> CheckHasRewardToClaim(bool refetch);  // opens the popup if there is a reward
    // Grants one unit of each bought item, and returns the results for the reward screen.
    RewardResultsList ClaimAnyPendingPurchases();

    void ResetXsollaPopups();  // cancels the reminder of the web shop, if one is due

private:
    // The unit of a bought item that is granted next. An item whose data is incomplete has none.
    struct Unit {
        const IAPData* Product;
        std::string Sku, OrderId, UniqueId;
        std::string DeliveryId;
    };
    Task<> RequestPurchase(const IAPData* data, std::string source, std::string offerID);
    void NoteRequest(const std::string& uniqueID, const std::string& offerID);
    std::optional<std::string> OfferOf(std::string_view uniqueID) const;
    Task<> AwaitRequest();
    Task<> CheckOnReturn();
    Task<> CoverUntilChecked();
    std::optional<Unit> NextUnitOf(const PlayFabInventoryItem& item) const;
    RewardResultsList Grant(const Unit& unit);
    void TakeUnit(PlayFabInventoryItem& item);
    void ConsumeTakenUnits();
    Task<> ConsumeOnceSaved();

    bool CanCheckPopupConditions() const;
    bool IsReminderDue() const;
    void RemindIn(double seconds);
    void ShowXsollaPopup();

    Inject<ConfigService> _configService;
    Inject<IAPService> _iapService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<DeliveredOrderLedger> _orderLedger;
    Inject<IWebShop> _webShop;
    Inject<IRewardGrantingService> _rewardGrantingService;
    Inject<IApplicationService> _applicationService;
    Inject<SystemUnlockingService> _systemUnlockingService;
    Inject<GameStateService> _gameStateService;
    Inject<NewsScheduler> _newsScheduler;
    Inject<ITimeService> _timeService;
    const GlobalXsollaSettings& _settings;

    static inline PerGame<bool> _pendingXsollaPurchase = false;  // a purchase was begun since the program started
    bool _isPaying = false;                                      // whether the page for paying was opened
    Task<> _request, _returnCheck, _consuming;
    std::vector<ItemInventoryQuantity> _takenUnits;  // units that were delivered, and are still on the backend
    int _unitsTaken = 0;                             // how many units were taken since the level began

    DateTime _popupCooldownEnd;
    int _notEnoughGemsDeclinedCount = 0;
};
