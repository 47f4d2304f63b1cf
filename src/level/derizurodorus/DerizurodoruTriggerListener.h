#pragma once
#include <deque>
#include <optional>
#include <variant>

#include "core/application/FromLevel.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "level/api/DerizurodoruMessages.h"

class ConfigService;
class DerizurodoruService;
class GameStateService;
class ILTEService;
class IRewardGrantingService;
class ITimeService;
class PlayerLevels;
struct DerizurodoruSettings;
struct ObstacleDestroyedEvent;

// What the player sees and gets of blossoms: their entrance, the offer to water a wilted one, and the chest. Entrances
// and offers wait in one line until the player is in the level and busy with nothing.
class DerizurodoruTriggerListener : public Living {
public:
    DerizurodoruTriggerListener();

private:
    using Display = std::variant<DerizurodoruSpawnedEvent, DerizurodoruExpiredEvent>;
    void TriggerExistingBlossomShows();
    void Show(GridVector cell, bool isLoad);
    void Schedule(const Display& display);
    Task<> ShowInTurn();
    Task<> DisplayAppearEventAsync(GridVector cell);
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
    Inject<GameStateService> _gameStateService;
    Inject<PlayerLevels> _playerLevels;
    FromLevel<ILTEService> _events;
    const DerizurodoruSettings& _settings;
    std::deque<Display> _displays;       // the first one has its turn
    std::optional<GridVector> _offered;  // while the player is asked
};
