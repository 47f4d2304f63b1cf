#pragma once
#include <deque>
#include <optional>

#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "level/api/DerizurodoruMessages.h"

class ConfigService;
class DerizurodoruService;
class IRewardGrantingService;
class ITimeService;
class PlayerLevels;
class SalesTurn;
struct DerizurodoruSettings;
struct ObstacleDestroyedEvent;

// What the player sees and gets of blossoms: their entrance, the offer to water a wilted one, and the chest. Entrances
// wait in a line until the player is in the level and busy with nothing; the offer waits for its turn to sell.
class DerizurodoruTriggerListener : public Living {
public:
    DerizurodoruTriggerListener();

private:
    void TriggerExistingBlossomShows();
    void Show(GridVector cell, bool isLoad);
    Task<> ShowNewcomers();
    Task<> DisplayAppearEventAsync(GridVector cell);
    bool CanOfferRestart() const;
    Task<> OfferRestartInTurn(GridVector cell);
    void OfferRestart(GridVector cell);
    void OnOfferAnswered(bool purchased);
    void OfferAgain();
    void DerizurodoruRemovedCallback(const DerizurodoruRemovedEvent& removed);
    Json GetAnalyticClaimParameters(const DerizurodoruRemovedEvent& claimed) const;
    void ReportReveals(const ObstacleDestroyedEvent& destroyed) const;
    DerizurodoruService& Blossoms() const;

    Inject<Scope> _scope;
    Inject<ConfigService> _configService;
    Inject<ITimeService> _timeService;
    Inject<IRewardGrantingService> _rewardGrantingService;
    Inject<PlayerLevels> _playerLevels;
    Inject<SalesTurn> _salesTurn;
    const DerizurodoruSettings& _settings;
    std::deque<GridVector> _newcomers;   // the first one has its entrance
    std::optional<GridVector> _offered;  // while the player is asked
};
