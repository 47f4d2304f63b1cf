#include "player/greedy_player.h"

#include "debug/autoplayer/AutoPlayerProfile.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "presentation/input/InputService.h"
#include "ui/NewsScheduler.h"

static TollmarkAutoPlayerProfile& profile() {
    return *Asset<TollmarkAutoPlayerProfile>("settings/debug/autoplayer/Eager");
}

GreedyPlayer::GreedyPlayer(Driver& driver) : TouchingActions(driver), game(driver) { game.frameSeconds = 0.1; }

const WorkerFactory& GreedyPlayer::workers() const { return game.service<WorkerFactory>(); }
const ObstacleFactory& GreedyPlayer::obstacles() const { return game.service<ObstacleFactory>(); }
const IncomeGeneratorFactory& GreedyPlayer::buildings() const { return game.service<IncomeGeneratorFactory>(); }

std::string_view GreedyPlayer::act() {
    // Buttons do not react while the level is scrolling.
    for (int i = 0; i < 10 && !InputService::CanTap(); ++i) game.frame();
    // Close whatever has interrupted the player, such as an offer, or wait until it ends.
    if (!game.whatIsHeld().empty() || game.service<NewsScheduler>().IsGreetingWaiting()) game.backToLevel();
    if (!_level) makeNodes();
    // A person would notice a popup that opens under the finger, but this player does not. So popups may only open by
    // themselves between its actions.
    _undisturbed = game.service<GameStateService>().GetInteractionStateHolder();
    _last = FindNextNode(_nodes, _last);
    if (_last) _nodes[*_last]->Act();
    _undisturbed = {};
    if (_last) {
        constexpr std::string_view prefix = "AutoPlayerNode_";
        return std::string_view(profile().Nodes[*_last].Type->name).substr(prefix.size());
    }
    const double usual = std::exchange(game.frameSeconds, idleSeconds);
    game.frame();
    game.frameSeconds = usual;
    return "";
}

void GreedyPlayer::leaveToTheGuide(std::string_view node) {
    std::erase_if(profile().Nodes, [=](const SerializedType& each) { return each.Type->name == node; });
}

void GreedyPlayer::makeNodes() {
    _level = &game.service<Scope>();
    Scope withActions("GreedyPlayer", _level.get());
    withActions.existing<TouchingActions, IAutoPlayerActions>(*this);
    _nodes = profile().MakeNodes(withActions);
}
