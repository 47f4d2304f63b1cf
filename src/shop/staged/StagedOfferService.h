#pragma once
#include "core/types/GameStateTypes.h"
#include "engine/base/scope.h"
#include "shop/staged/IAPStagedOffer.h"

class ActiveCampaign;
class CohortingService;
class ConfigService;
class GetSaveDataEvent;
class IAPService;
class IPlayerDataService;
class ITimeService;
class PlayerLevels;
struct StagedOfferProgressionSaveData;
struct StagedOfferSaveData;

struct ActiveOfferStage {
    const IOfferStage* Stage = nullptr;
    DateTime StartTime;
    int Index = 0;

    const IProductOfferStage* AsProductStage() const { return dynamic_cast<const IProductOfferStage*>(Stage); }
};

// Moves the staged offers from stage to stage while the player is in a level, and says with StagedOfferUpdatedEvent
// when they are to be reminded of one.
class StagedOfferService : public Living {
public:
    StagedOfferService();

    // Brings the offer up to date first, which may remind.
    std::optional<ActiveOfferStage> TryGetActiveStage(const IAPStagedOffer& offer);
    // By the save as it is; null in a pause and outside the offer.
    const IAPData* TryGetActiveStageProduct(const IAPStagedOffer& offer) const;
    const IAPData* TryGetActiveStageProduct(ElementId offerId) const;
    // Since when the discount runs, if it is to be shown now. It ends after the stage's NotificationPeriod.
    std::optional<DateTime> TryGetDiscounted(const IAPStagedOffer& offer, const IProductOfferStage& stage) const;

    // A popup that has opened by itself says which price it showed.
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
    void Complete(const IAPStagedOffer& offer);
    bool IsCompleted(const IAPStagedOffer& offer) const;
    bool DoConditionsPass(const StageShowConditions& conditions) const;
    bool TryShowNotification(const IAPStagedOffer& offer, const Update& update);
    StagedOfferProgressionSaveData* ProgressOf(const IAPStagedOffer& offer) const;

    Inject<ConfigService> _configService;
    Inject<IAPService> _iapService;
    Inject<ITimeService> _timeService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<PlayerLevels> _playerLevels;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<CohortingService> _cohortingService;
    const StagedOfferSettings& _settings;
    const IAPSettings& _iapSettings;
    StagedOfferSaveData* _saveData = nullptr;  // from the first level on
    std::vector<ElementId> _currentCohortIds;
    GameStateTypes _currentState = GameStateTypes::MainGameplay;
    bool _adsWatchedUpdated = false;  // since the last tick
};
