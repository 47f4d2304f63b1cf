#include "player/greedy_player.h"

#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/derizurodorus/blossom_player.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "presentation/input/GameStateService.h"
#include "presentation/input/InputService.h"

GreedyPlayer::GreedyPlayer(Driver& driver) : TouchingHands(driver), game(driver) { game.frameSeconds = 0.1; }

const WorkerFactory& GreedyPlayer::workers() const { return game.service<WorkerFactory>(); }
const ObstacleFactory& GreedyPlayer::obstacles() const { return game.service<ObstacleFactory>(); }
const IncomeGeneratorFactory& GreedyPlayer::buildings() const { return game.service<IncomeGeneratorFactory>(); }

Deed GreedyPlayer::act() {
    for (int i = 0; i < 10 && !InputService::CanTap(); ++i) game.frame();  // buttons rest while the level rolls
    // What has come unasked is closed or waited for: offers, the call of an event, a Wumble's moment.
    if (!game.whatIsHeld().empty()) game.backToLevel();
    if (tendBlossom(game)) return Deed::PickUp;
    if (!_level) makeNodes();
    {
        // A person would notice a popup under the finger. This one lets them come only while it has nothing to do.
        const auto busy = game.service<GameStateService>().GetInteractionStateHolder();
        if (const std::optional<size_t> next = FindNextNode(_nodes)) {
            _nodes[*next]->Act();
            return greedyProfile()[*next].deed;
        }
    }
    const double usual = std::exchange(game.frameSeconds, idleSeconds);
    game.frame();
    game.frameSeconds = usual;
    return Deed::None;
}

void GreedyPlayer::makeNodes() {
    _level = &game.service<Scope>();
    Scope withHands("GreedyPlayer", _level.get());
    withHands.existing<TouchingHands, IAutoPlayerHands>(*this);
    const Scope::Injecting here(withHands);
    _nodes.clear();
    for (const GreedyHabit& habit : greedyProfile()) _nodes.emplace_back(habit.makeNode(*this));
}
