#pragma once
#include "core/types/GameStateTypes.h"
#include "engine/base/scope.h"
#include "shop/staged/IAPStagedOffer.h"

class ActiveCampaign;
class CampaignProgress;
class CohortingService;
class ConfigService;
class GetSaveDataEvent;
class IAPService;
class IPlayerDataService;
class ITimeService;
struct StagedOfferProgressionSaveData;
struct StagedOfferSaveData;

struct ActiveOfferStage {
    const IOfferStage* Stage = nullptr;
    DateTime StartTime;
    int Index = 0;

    const IProductOfferStage* AsProductStage() const { return dynamic_cast<const IProductOfferStage*>(Stage); }
};

// Advances the staged offers through their stages while the player is in a level. Publishes StagedOfferUpdatedEvent
// when the save is loaded, and to remind the player of an offer.
class StagedOfferService : public LivingObject {
public:
    StagedOfferService();

    // Updates the offer and returns its current stage, if any. The update may remind the player of the offer.
    std::optional<ActiveOfferStage> TryGetActiveStage(const IAPStagedOffer& offer);
    // These return the product of the offer's current stage, or null. They do not update the offer first.
    const IAPData* TryGetActiveStageProduct(const IAPStagedOffer& offer) const;
    const IAPData* TryGetActiveStageProduct(ElementId offerId) const;
    // Returns when the current discount started, or nullopt if there is none. A discount lasts for the stage's
    // NotificationPeriod.
    std::optional<DateTime> TryGetDiscounted(const IAPStagedOffer& offer, const IProductOfferStage& stage) const;

    // A popup that opened automatically calls one of these to report whether it showed the discount.
    void FlagDiscountAsSeen(const IAPStagedOffer& offer);
    void FlagNonDiscountAsSeen(const IAPStagedOffer& offer);

    void ResetAdsWatchedUpdated() { _adsWatchedUpdated = false; }

private:
    struct Update {
        std::optional<ActiveOfferStage> Active;
        bool HasChanged = false;
    };
    void OnGetSaveData(const GetSaveDataEvent& message);
    void OnTick();
    Update UpdateStagedOffer(const IAPStagedOffer& offer, DateTime now);
    bool Advance(const IAPStagedOffer& offer, StagedOfferProgressionSaveData& progress, DateTime now) const;
    std::vector<ElementId> CurrentCohortIds() const;
    void Complete(const IAPStagedOffer& offer);
    bool IsCompleted(const IAPStagedOffer& offer) const;
    bool IsAdTypeSold(const StageShowConditions& conditions) const;
    bool DoConditionsPass(const StageShowConditions& conditions) const;
    bool TryShowNotification(const IAPStagedOffer& offer, const Update& update);
    StagedOfferProgressionSaveData* ProgressOf(const IAPStagedOffer& offer) const;

    Inject<ConfigService> _configService;
    Inject<IAPService> _iapService;
    Inject<ITimeService> _timeService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<CampaignProgress> _campaignProgress;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<CohortingService> _cohortingService;
    const StagedOfferSettings& _settings;
    const IAPSettings& _iapSettings;
    StagedOfferSaveData* _saveData = nullptr;  // null before the first level
    GameStateTypes _currentState = GameStateTypes::MainGameplay;
    bool _adsWatchedUpdated = false;  // set when an ad is watched; reset once OnTick has updated the offers
};
