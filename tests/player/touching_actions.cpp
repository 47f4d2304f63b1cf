#include "player/touching_actions.h"

#include <algorithm>

#include "account/api/AccountPanelIds.h"
#include "app/api/AppPanelIds.h"
#include "collections/api/CollectionsPanelIds.h"
#include "collections/wumbles/MetaWumbleInstance.h"
#include "collections/wumbles/wumble_deeds.h"
#include "engine/canvas/rectangle.h"
#include "engine/canvas/screen.h"
#include "events/api/EventsPanelIds.h"
#include "events/battlepass/pass_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/LevelPanelIds.h"
#include "level/boxes/BoxFactory.h"
#include "level/boxes/BoxModel.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/darediris/DareDiriInstance.h"
#include "level/derizurodorus/blossom_player.h"
#include "level/gates/GateInstance.h"
#include "level/obstacles/MetaObstacleFactory.h"
#include "level/obstacles/ObstacleInstance.h"
#include "level/pickups/LevelGenericModel.h"
#include "level/ui/floating_views.h"
#include "level/workers/WorkerFactory.h"
#include "minigames/mini_game_player.h"
#include "minigames/revuvoduzu/runner_player.h"
#include "presentation/input/InputService.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/ui/card_player.h"
#include "rewards/ui/screen/reward_screen.h"
#include "support/driver.h"
#include "tutorial/FTUEService.h"
#include "tutorial/targets/FTUETarget.h"

void TouchingActions::expect(bool isDone, std::string_view deed) {
    if (!isDone) inVain += format("{} at {:.1f} s\n", deed, _game.time());
}

bool TouchingActions::CanHire() const { return _game.canTap(TollmarkPanelIds::HUD, "Hire/Button"); }

bool TouchingActions::CanOpen(const BoxInstance& box) const { return !box.Model->IsFlying(); }

bool TouchingActions::CanOpen(const GateInstance& gate) const { return leavesLevels || !gate.IsFinalGate(); }

void TouchingActions::Hire() {
    const WorkforceData& workforce = *_game.service<WorkerFactory>().CurrentWorkforceData();
    const int before = workforce.TotalWorkersSpawned;
    // Tap without running a frame first, because the launcher might fill the last free cell in that frame.
    const Rectangle& button = *_game.find(TollmarkPanelIds::HUD, "Hire/Button").rectangle();
    _game.tapScreen(button.toScreen(button.rect().center()));
    expect(workforce.TotalWorkersSpawned > before, "Hired");
}

// Drags the worker to a cell, unless the worker has moved or disappeared while the camera was scrolling there.
void TouchingActions::drag(const Ref<WorkerInstanceBase>& worker, GridVector to) {
    const GridVector from = worker->Pos();
    _game.lookFor(from, to);
    if (worker && worker->Pos() == from) _game.carry(from, to);
}

void TouchingActions::Merge(WorkerInstanceBase& a, WorkerInstanceBase& b) {
    const auto& workers = _game.service<WorkerFactory>();
    const int before = workers.TotalActiveWorkers();
    drag(&a, b.Pos());
    expect(workers.TotalActiveWorkers() == before - 1, "Merged");
}

// The target obstacle is ignored, because a worker chooses its obstacle itself when it is dropped. It may remain idle
// if the obstacle has broken in the meantime.
void TouchingActions::Place(WorkerInstanceBase& worker, GridVector cell, GridVector) {
    const Ref<WorkerInstanceBase> sent = &worker;
    onlyTaps ? _game.tap(worker.Pos()) : drag(sent, cell);
    expect(sent && (sent->TargetPos() || sent->Pos() == cell), "Sent to dig");
}

void TouchingActions::Activate(IncomeGeneratorInstance& building) {
    tapView(_game, viewOver(building, "Marker"));
    _game.tap(TollmarkPanelIds::POPUP_FACTORY_ACTIVATE, "Activate");
    _game.backToLevel();
    expect(building.IsGeneratingIncome(), "Activated");
}

void TouchingActions::Throw(DareDiriInstance& bomb, const ObstacleInstance& target) {
    _game.drag(bomb.Pos(), target.IdPos());
    _game.wait(0.5);
}

void TouchingActions::Collect(IncomeGeneratorInstance& building) {
    tapView(_game, viewOver(building, "Panel"), "Income/Collect");
    expect(!building.ManuelGenerated(), "Collected");
}

void TouchingActions::Upgrade(IncomeGeneratorInstance& building) {
    const int before = building.LevelIndex();
    tapView(_game, viewOver(building, "Panel"), "Tray/Upgrade");
    expect(building.LevelIndex() > before, "Upgraded");
}

void TouchingActions::Automate(IncomeGeneratorInstance& building) {
    tapView(_game, viewOver(building, "Panel"), "Tray/AutomateNow");
    expect(building.GeneratorState() == IncomeGeneratorStates::Automated, "Automated");
}

void TouchingActions::OpenGate(const GateInstance& gate) {
    using namespace TollmarkPanelIds;
    const bool isFinal = gate.IsFinalGate();
    // If the tutorial is enabled, wait for its lesson about the final gate first.
    const auto& tutorial = _game.service<FTUEService>();
    if (isFinal && FTUEService::FTUEEnabled && !tutorial.HasCompletedFTUE(FTUESectionId::EndGateReadyToActivate)) {
        _undisturbed = {};
        return _game.wait(1);
    }
    tapView(_game, viewOverGate(_game, gate.IdPos(), "Marker"));
    if (isFinal) _game.wait(2);  // in case an info popup opens
    if (_game.shows(POPUP_LTE_INFO)) _game.back();
    _game.tap(isFinal ? POPUP_ENDLEVEL_ACTIVATE : POPUP_CHECKPOINT_ACTIVATE, "Activate");
    if (isFinal) leaveLevel();
    _game.backToLevel();
    _game.wait(1.5);  // until the camera and the boxes have moved to the next section
}

void TouchingActions::leaveLevel() {
    using namespace TollmarkPanelIds;
    _undisturbed = {};
    _game.wait(0.5);
    if (_game.shows(POPUP_UNCLAIMEDREWARDS)) _game.tap(POPUP_UNCLAIMEDREWARDS, "Leave");
    const auto isOver = [this] { return _game.shows(SPLASH_SCREEN); };
    _game.waitUntil("the end of the level", [&] { return isOver() || _game.shows(POPUP_MULTIREWARDS); });
    if (!isOver()) {  // the rewards of a race are shown first
        tapThroughRewards(_game);
        _game.waitUntil("the end of the level", isOver);
    }
    if (!playsMiniGames) return;
    _game.waitUntilGone(SPLASH_SCREEN);
    currentRun() ? void(waitForTrack(_game)) : void(waitForBoard(_game));
    playMiniGame(_game);
}

void TouchingActions::OpenBox(const BoxInstance& chosen) {
    const BoxInstance box = chosen;  // a copy, because the list of boxes may change while frames run
    _game.tap(box.Pos());
    const auto& left = _game.service<BoxFactory>().Boxes();
    expect(!std::ranges::count(left, box.StateData, &BoxInstance::StateData), "Opened a box");
    if (box.RewardType() == RewardTypes::Bonus) _game.backToLevel();
}

void TouchingActions::PickUp(LevelGenericModel& thing) {
    const int id = thing.Id();
    const GridVector cell = thing.IdPos();
    const bool isLoot = thing.TouchableType() == WorldSpaceTouchableTypes::LevelCurrency;
    _game.tap(cell);
    // The pooled model may already show another pickup, even one with the same ID.
    expect(thing.Id() != id || thing.IdPos() != cell, "Picked up");
    if (isLoot) return;
    _game.wait(0.5);  // until the chest's popup opens
    _game.backToLevel();
}

void TouchingActions::Ring(const MetaObstacleInstance& bell) {
    tapBell(_game, bell);
    _game.waitUntil("the bell to break", [&] { return bell.IsRemoved; });
    _game.backToLevel();
}

void TouchingActions::Upgrade(const CardInstance& card) {
    const int before = card.CardLevel();
    openTabOf(_game, "Cards");
    _game.tap(TollmarkPanelIds::HUD, "Found/" + card.CardID());
    _game.tap(TollmarkPanelIds::POPUP_CARD_INFO, "Buy");
    _game.backToLevel();
    expect(card.CardLevel() > before, "Upgraded a card");
}

void TouchingActions::Upgrade(const MetaWumbleInstance& wumble) {
    const int before = wumble.WumbleLevel();
    openWumbleTab(_game);
    _game.tap(TollmarkPanelIds::HUD, "Found/" + wumble.Data.name());
    _game.tap(TollmarkPanelIds::MAGICWUMBLES_INFOPOPUP, "Buy");
    _game.backToLevel();
    expect(wumble.WumbleLevel() > before, "Upgraded a Wumble");
}

void TouchingActions::PickBlossom(GridVector cell) {
    tapBlossom(_game, cell);
    _game.backToLevel();
}

void TouchingActions::ClaimFreeChest() {
    openTabOf(_game, "Shop");
    _game.tap(TollmarkPanelIds::HUD, "FreeChest");
    _game.tap(TollmarkPanelIds::POPUP_SHOP_FREECHEST_CLAIM, "Claim");
    tapThroughRewards(_game);
    _game.backToLevel();
}

void TouchingActions::ClaimRacePrize() {
    _game.tap(TollmarkPanelIds::HUD, "CoopRace");
    if (!_game.shows(TollmarkPanelIds::POPUP_COOP_RACE)) {  // an ability that blocks touches has just started
        _game.waitUntil("the end of what takes no touches", [] { return InputService::CanTap(); });
        _game.tap(TollmarkPanelIds::HUD, "CoopRace");
    }
    _game.tap(TollmarkPanelIds::POPUP_COOP_RACE, "Claim");
    tapThroughRewards(_game);
    _game.backToLevel();
}

// The list only creates rows near the visible area. Unclaimed tiers are further up, so this scrolls up until there is a
// claim button.
void TouchingActions::Claim(const UnclaimedTier&) {
    const PanelID screen = TollmarkPanelIds::POPUP_BATTLEPASS_MAIN;
    openPass(_game);
    _game.waitUntil("the pass takes touches", [&] { return !_game.sees(screen, "Shield"); });
    const auto claimButton = [this]() -> SceneObject* {
        const std::vector<SceneObject*> buttons = _game.pressables();
        const auto found = std::ranges::find(buttons, "Claim", &SceneObject::name);
        return found == buttons.end() ? nullptr : *found;
    };
    const Vec2 middle = Screen::current().size() / 2;
    for (int swipes = 0; !claimButton(); ++swipes) {
        if (swipes == 50) _game.fail("The pass owes something, and has no button for it");
        _game.swipe(middle, {middle.x, middle.y * 0.7f}, 8);
        _game.wait(1);
    }
    _game.tap(*claimButton());
    tapThroughRewards(_game);
    _game.backToLevel();
}

void TouchingActions::Follow(FTUETarget* target) {
    _game.tapScreen(target ? target->GetScreenTargetPos() : Screen::current().size() / 2);
}
