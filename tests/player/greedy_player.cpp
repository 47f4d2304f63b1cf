#include "player/greedy_player.h"

#include <algorithm>

#include "collections/wumbles/wumble_deeds.h"
#include "core/save/IPlayerDataService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/canvas/rectangle.h"
#include "events/api/ILTEFlags.h"
#include "level/boxes/BoxFactory.h"
#include "level/boxes/BoxModel.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorModel.h"
#include "level/darediris/DareDiriInstance.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/derizurodorus/blossom_player.h"
#include "level/gates/GateController.h"
#include "level/gates/GateFactory.h"
#include "level/gates/GateInstance.h"
#include "level/grid/LevelGridState.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/pickups/LevelChestFactory.h"
#include "level/pickups/LevelCurrencyFactory.h"
#include "level/pickups/LevelTreatBoxFactory.h"
#include "level/ui/floating_views.h"
#include "level/workers/WorkerFactory.h"
#include "level/workers/WorkerMergeResolutionHandler.h"
#include "minigames/mini_game_player.h"
#include "minigames/revuvoduzu/runner_player.h"
#include "presentation/input/GameStateService.h"
#include "presentation/input/InputService.h"
#include "rewards/cards/CardService.h"
#include "rewards/store/FreeChestFactory.h"
#include "rewards/ui/card_player.h"
#include "rewards/ui/screen/reward_screen.h"
#include "ui/TollmarkPanelIds.h"

GreedyPlayer::GreedyPlayer(Driver& game) : _game(game) { game.frameSeconds = 0.1; }

const WorkerFactory& GreedyPlayer::workers() const { return _game.service<WorkerFactory>(); }
const ObstacleFactory& GreedyPlayer::obstacles() const { return _game.service<ObstacleFactory>(); }
const IncomeGeneratorFactory& GreedyPlayer::buildings() const { return _game.service<IncomeGeneratorFactory>(); }

Deed GreedyPlayer::act() {
    for (int i = 0; i < 10 && !InputService::CanTap(); ++i) _game.frame();  // buttons rest for some frames after a drag
    for (const PanelID sells : {TollmarkPanelIds::POPUP_Offer_Info, TollmarkPanelIds::POPUP_REMOVE_ADS}) {
        if (_game.shows(sells)) _game.backToLevel();
    }
    if (_game.shows(TollmarkPanelIds::MAGICWUMBLES_SHOWCASEPOPUP) ||
        _game.service<GameStateService>().CurrentGameState() == GameStateTypes::LTE)
        _game.backToLevel();  // a special event calls
    if (tendBlossom(_game)) return Deed::PickUp;
    // A person would notice a popup under the finger. This one lets them come only while it has nothing to do.
    auto busy = _game.service<GameStateService>().GetInteractionStateHolder();
    if (activate()) return Deed::Activate;
    if (automate()) return Deed::Automate;
    if (collect()) return Deed::Collect;  // its button hides what lies behind the building
    if (openGate()) return Deed::OpenGate;
    if (openBox()) return Deed::OpenBox;
    if (pickUp()) return Deed::PickUp;
    if (merge()) return Deed::Merge;
    if (sendToWork()) return Deed::Dig;
    if (throwBomb()) return Deed::Bomb;
    const double gold = _game.wallet(CurrencyTypes::Gold);
    if (upgrade(std::min(gold, workers().GetNextWorkerCost()))) return Deed::Upgrade;  // the cheaper of the two first
    if (hire()) return Deed::Hire;
    if (upgrade(gold)) return Deed::Upgrade;
    if (upgradeCard() || upgradeWumble(_game)) return Deed::UpgradeCard;
    if (clearBell(_game)) return Deed::PickUp;
    if (claimFreeChest()) return Deed::ClaimChest;
    busy = {};
    idle();
    return Deed::None;
}

void GreedyPlayer::idle() {
    const double usual = std::exchange(_game.frameSeconds, idleSeconds);
    _game.frame();
    _game.frameSeconds = usual;
}

void GreedyPlayer::expect(bool isDone, std::string_view deed) {
    if (!isDone) inVain += format("{} at {:.1f} s\n", deed, _game.time());
}

bool GreedyPlayer::canHire() const { return _game.canTap(TollmarkPanelIds::HUD, "Hire/Button"); }

bool GreedyPlayer::hire() {
    if (!canHire()) return false;
    const int before = workers().CurrentWorkforceData()->TotalWorkersSpawned;
    // At once: a frame later the launcher may have filled the last place.
    const Rectangle& button = *_game.find(TollmarkPanelIds::HUD, "Hire/Button").rectangle();
    _game.tapScreen(button.toScreen(button.rect().center()));
    expect(workers().CurrentWorkforceData()->TotalWorkersSpawned > before, "Hired");
    return true;
}

// The richest building of which something is true.
template <class Test>
static const IncomeGeneratorInstance* bestOf(const IncomeGeneratorFactory& buildings, Test isWanted) {
    const IncomeGeneratorInstance* best = nullptr;
    for (int i = 0; i < buildings.TotalIncomeGenerators(); ++i) {
        const IncomeGeneratorInstance& each = buildings[i];
        if (isWanted(each) && (!best || each.GetInitialIncomePerSecond() > best->GetInitialIncomePerSecond()))
            best = &each;
    }
    return best;
}

bool GreedyPlayer::activate() {
    const auto* building =
        bestOf(buildings(), [](const auto& each) { return each.GeneratorState() == IncomeGeneratorStates::Available; });
    if (!building) return false;
    tapView(_game, viewOver(*building, "Marker"));
    _game.tap(TollmarkPanelIds::POPUP_FACTORY_ACTIVATE, "Activate");
    _game.backToLevel();
    expect(building->IsGeneratingIncome(), "Activated");
    return true;
}

bool GreedyPlayer::collect() {
    const auto* building = bestOf(buildings(), [](const auto& each) { return each.ManuelGenerated(); });
    if (!building) return false;
    tapView(_game, viewOver(*building, "Panel"), "Income/Collect");
    expect(!building->ManuelGenerated(), "Collected");
    return true;
}

bool GreedyPlayer::automate() {
    const auto* building = bestOf(buildings(), [](const IncomeGeneratorInstance& each) {
        return each.IsGeneratingIncome() && each.GeneratorState() != IncomeGeneratorStates::Automated &&
               each.GetAutomationCard()->CardLevel() >= each.LevelData().RequiredCardLevel;
    });
    if (!building) return false;
    tapView(_game, viewOver(*building, "Panel"), "Tray/AutomateNow");
    expect(building->GeneratorState() == IncomeGeneratorStates::Automated, "Automated");
    return true;
}

// The one that earns most; the others for the elixir of their milestones, once that costs next to nothing.
bool GreedyPlayer::upgrade(double gold) {
    const auto* richest = bestOf(buildings(), [](const auto& each) { return each.IsGeneratingIncome(); });
    const auto* building = bestOf(buildings(), [&](const IncomeGeneratorInstance& each) {
        if (&each == richest) return each.GetCostForUpgrades(1) <= gold;
        return each.IsGeneratingIncome() && each.GetCostForMilestoneUpgrade() <= gold / 4;
    });
    if (!building) return false;
    const int before = building->LevelIndex();
    tapView(_game, viewOver(*building, "Panel"), "Tray/Upgrade");
    expect(building->LevelIndex() > before, "Upgraded");
    return true;
}

bool GreedyPlayer::isUnlocked(SystemUnlockingTypes system) const {
    return _game.service<SystemUnlockingService>().CheckIsUnlocked(system);
}

// The cheapest first.
bool GreedyPlayer::upgradeCard() {
    using namespace TollmarkPanelIds;
    if (!isUnlocked(SystemUnlockingTypes::CardsScreen)) return false;
    const std::vector<CardInstance*> cards = _game.service<CardService>().GetUpgradableCards();
    if (cards.empty()) return false;
    const CardInstance& card = *std::ranges::min(cards, {}, &CardInstance::GetNextUpgradeCostCurrency);
    const int before = card.CardLevel();
    openTabOf(_game, "Cards");
    _game.tap(HUD, "Found/" + card.CardID());
    _game.tap(POPUP_CARD_INFO, "Buy");
    _game.backToLevel();
    expect(card.CardLevel() > before, "Upgraded a card");
    return true;
}

bool GreedyPlayer::claimFreeChest() {
    using namespace TollmarkPanelIds;
    if (!isUnlocked(SystemUnlockingTypes::Store) || _game.service<FreeChestFactory>().GetFreeChestAmount() == 0)
        return false;
    openTabOf(_game, "Shop");
    _game.tap(HUD, "FreeChest");
    _game.tap(POPUP_SHOP_FREECHEST_CLAIM, "Claim");
    tapThroughRewards(_game);
    _game.backToLevel();
    return true;
}

static bool lacksFlags(const Driver& game) {
    const auto& flags = game.service<ILTEFlags>();
    return game.service<IPlayerDataService>().IsInLTE() &&
           game.wallet(CurrencyTypes::Flag) < flags.GetTotalFlagInLevel() + flags.GetTotalFlagsInPreviousLevels();
}

bool GreedyPlayer::openGate() {
    using namespace TollmarkPanelIds;
    const GateInstance* gate = _game.service<GateFactory>().NextGate();
    if (!gate || !gate->ReadyToOpen() || !_game.service<GateController>().CanOpenGate(gate->IdPos())) return false;
    SceneObject& marker = viewOverGate(_game, gate->IdPos(), "Marker");
    const bool isFinal = gate->IsFinalGate();
    if (isFinal && (!leavesLevels || lacksFlags(_game) || !marker.child("Ready")->active())) return false;
    tapView(_game, marker);
    _game.tap(isFinal ? POPUP_ENDLEVEL_ACTIVATE : POPUP_CHECKPOINT_ACTIVATE, "Activate");
    if (isFinal) leaveLevel();
    _game.backToLevel();
    _game.wait(1.5);  // the camera and the boxes move on
    return true;
}

void GreedyPlayer::leaveLevel() {
    using namespace TollmarkPanelIds;
    _game.wait(0.5);
    if (_game.shows(POPUP_UNCLAIMEDREWARDS)) _game.tap(POPUP_UNCLAIMEDREWARDS, "Leave");
    _game.waitUntil("the end of the level", [this] { return _game.shows(SPLASH_SCREEN); });
    if (!playsMiniGames) return;
    _game.waitUntilGone(SPLASH_SCREEN);
    if (currentRun()) return runTheBestWay(_game);
    waitForBoard(_game);
    pourAllAt(_game, 0);
}

bool GreedyPlayer::openBox() {
    const BoxFactory& boxes = _game.service<BoxFactory>();
    const auto landed = std::ranges::find_if(boxes.Boxes(), [](const auto& box) { return !box.Model->IsFlying(); });
    if (landed == boxes.Boxes().end()) return false;
    const Saved<BoxedRewardData> box = landed->StateData;
    _game.tap(box->Pos);
    expect(!std::ranges::count(boxes.Boxes(), box, &BoxInstance::StateData), "Opened a box");
    if (box->RewardType == RewardTypes::Bonus) _game.backToLevel();
    return true;
}

bool GreedyPlayer::pickUp() {
    const auto tapFirst = [this](const auto& factory) {
        if (factory.Instances().empty()) return false;
        const GridVector cell = factory.Instances().front()->Pos();
        _game.tap(cell);
        expect(!factory.IsPositionOccupied(cell, -1, true), "Picked up");
        return true;
    };
    if (tapFirst(_game.service<LevelCurrencyFactory>())) return true;
    if (!tapFirst(_game.service<LevelChestFactory>()) && !tapFirst(_game.service<LevelTreatBoxFactory>())) return false;
    _game.wait(0.5);  // its popup comes
    _game.backToLevel();
    return true;
}

// The workers and, while it is out, the pet.
static std::vector<const WorkerInstanceBase*> diggers(const Driver& game) {
    std::vector<const WorkerInstanceBase*> all;
    const auto& workers = game.service<WorkerFactory>();
    for (int i = 0; i < workers.TotalActiveWorkers(); ++i) all.push_back(&workers[i]);
    if (const auto& pets = game.service<PetWumbleFactory>(); pets.IsPetWumbleActive()) all.push_back(&pets[0]);
    return all;
}

// Those who dig go on with it, so an idle one is taken to them.
bool GreedyPlayer::merge() {
    const int before = workers().TotalActiveWorkers();
    const auto all = diggers(_game);
    for (size_t i = 0; i < all.size(); ++i) {
        for (size_t j = 0; j < i; ++j) {
            if (!_game.service<WorkerMergeResolutionHandler>().CanMergeWorkers(*all[i], *all[j])) continue;
            const bool isIdle = !all[i]->TargetPos();
            _game.drag(all[isIdle ? i : j]->Pos(), all[isIdle ? j : i]->Pos());
            expect(workers().TotalActiveWorkers() == before - 1, "Merged");
            return true;
        }
    }
    return false;
}

std::vector<WorkPosition> GreedyPlayer::placesToDig() const {
    const auto& grid = _game.service<LevelGridState>();
    auto places = obstacles().GetAllAvailableWorkPositions();
    std::erase_if(places, [&](const WorkPosition& place) {
        return place.WorkPos.z > grid.MaxOccupiedZ() || !grid.CheckSpawnPosition(place.WorkPos) ||
               !obstacles().IsViableTargetAt(place.ObstaclePos);
    });
    return places;
}

// The strongest that has nothing to do gets the easiest place or, if none is free, that of somebody weaker.
bool GreedyPlayer::sendToWork() {
    const WorkerInstanceBase *idle = nullptr, *weakest = nullptr;
    for (const WorkerInstanceBase* each : diggers(_game)) {
        const WorkerInstanceBase& worker = *each;
        if (worker.TargetPos()) {
            if (!weakest || worker.LevelIndex() < weakest->LevelIndex()) weakest = &worker;
        } else if (!idle || worker.LevelIndex() > idle->LevelIndex()) {
            idle = &worker;
        }
    }
    if (!idle) return false;
    const auto places = placesToDig();
    const auto easiest = std::ranges::min_element(places, {}, &WorkPosition::HealthLeft);
    GridVector to;
    if (easiest != places.end()) {
        to = easiest->WorkPos;
    } else if (weakest && weakest->LevelIndex() < idle->LevelIndex()) {
        to = weakest->Pos();
    } else {
        return false;
    }
    _game.drag(idle->Pos(), to);
    expect(idle->TargetPos() || idle->Pos() == to, "Sent to dig");  // its obstacle may have broken meanwhile
    return true;
}

// At the toughest thing that is being dug at.
bool GreedyPlayer::throwBomb() {
    const DareDirisFactory& bombs = _game.service<DareDirisFactory>();
    if (bombs.TotalActiveBombs() == 0) return false;
    const ObstacleInstance* target = nullptr;
    for (const ObstacleInstance* each : obstacles().RemainingObstaclesByList()) {
        if (each->IsBeingAttacked() && bombs.CanTargetObstacle(bombs[0].Pos(), *each) &&
            (!target || each->HealthLeft() > target->HealthLeft()))
            target = each;
    }
    if (!target || _game.time() < _nextThrow) return false;
    _nextThrow = _game.time() + 30;  // one that misses is not worth all its time
    _game.drag(bombs[0].Pos(), target->IdPos());
    _game.wait(0.5);
    return true;
}
