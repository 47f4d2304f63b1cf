#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "level/api/DerizurodoruMessages.h"
#include "rewards/refills/EventSalesDeadline.h"

class CampaignProgress;
class ConfigService;
class DerizurodoruService;
class GameStateService;
class IRewardGrantingService;
class ITimeService;
class NewsScheduler;
struct DerizurodoruSettings;
struct ObstacleDestroyedEvent;

// Presents new blossoms, offers to water wilted ones, and grants the chests of claimed ones.
class DerizurodoruTriggerListener : public LivingObject {
public:
    DerizurodoruTriggerListener();

private:
    void TriggerExistingBlossomShows();
    void Show(GridVector cell, bool isLoad);
    Task<> DisplayAppearEventAsync(GridVector cell);
    void OfferRestartInTurn(GridVector cell);
    void OfferRestart(GridVector cell);
    void OnOfferAnswered(GridVector cell, bool purchased);
    void DerizurodoruRemovedCallback(const DerizurodoruRemovedEvent& removed);
    Json GetAnalyticClaimParameters(const DerizurodoruRemovedEvent& claimed) const;
    void ReportReveals(const ObstacleDestroyedEvent& destroyed) const;
    DerizurodoruService& Blossoms() const;

    Inject<Scope> _scope;
    Inject<ConfigService> _configService;
    Inject<GameStateService> _gameState;
    Inject<ITimeService> _timeService;
    Inject<IRewardGrantingService> _rewardGrantingService;
    Inject<CampaignProgress> _campaignProgress;
    Inject<NewsScheduler> _newsScheduler;
    EventSalesDeadline _salesDeadline;
    const DerizurodoruSettings& _settings;
};
