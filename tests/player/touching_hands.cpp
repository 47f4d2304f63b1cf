#include "player/touching_hands.h"

#include <algorithm>

#include "account/api/AccountPanelIds.h"
#include "app/api/AppPanelIds.h"
#include "collections/api/CollectionsPanelIds.h"
#include "collections/wumbles/MetaWumbleInstance.h"
#include "collections/wumbles/wumble_deeds.h"
#include "engine/canvas/rectangle.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/LevelPanelIds.h"
#include "level/boxes/BoxFactory.h"
#include "level/boxes/BoxModel.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/darediris/DareDiriInstance.h"
#include "level/gates/GateInstance.h"
#include "level/obstacles/MetaObstacleFactory.h"
#include "level/obstacles/ObstacleInstance.h"
#include "level/pickups/LevelGenericModel.h"
#include "level/ui/floating_views.h"
#include "level/workers/WorkerFactory.h"
#include "minigames/mini_game_player.h"
#include "minigames/revuvoduzu/runner_player.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/ui/card_player.h"
#include "rewards/ui/screen/reward_screen.h"
#include "support/driver.h"
#include "tutorial/FTUEService.h"

void TouchingHands::expect(bool isDone, std::string_view deed) {
    if (!isDone) inVain += format("{} at {:.1f} s\n", deed, _game.time());
}

bool TouchingHands::CanHire() const { return _game.canTap(TollmarkPanelIds::HUD, "Hire/Button"); }

bool TouchingHands::CanOpen(const BoxInstance& box) const { return !box.Model->IsFlying(); }

void TouchingHands::Hire() {
    const WorkforceData& workforce = *_game.service<WorkerFactory>().CurrentWorkforceData();
    const int before = workforce.TotalWorkersSpawned;
    // At once: a frame later the launcher may have filled the last place.
    const Rectangle& button = *_game.find(TollmarkPanelIds::HUD, "Hire/Button").rectangle();
    _game.tapScreen(button.toScreen(button.rect().center()));
    expect(workforce.TotalWorkersSpawned > before, "Hired");
}

// Those who dig go on with it, so an idle one is taken to them.
void TouchingHands::Merge(WorkerInstanceBase& a, WorkerInstanceBase& b) {
    const auto& workers = _game.service<WorkerFactory>();
    const int before = workers.TotalActiveWorkers();
    if (b.TargetPos())
        _game.drag(a.Pos(), b.Pos());
    else
        _game.drag(b.Pos(), a.Pos());
    expect(workers.TotalActiveWorkers() == before - 1, "Merged");
}

// One that is put down finds its obstacle by itself, unless that has broken meanwhile.
void TouchingHands::Place(WorkerInstanceBase& worker, GridVector cell, GridVector) {
    const Ref<WorkerInstanceBase> sent = &worker;
    _game.drag(worker.Pos(), cell);
    expect(sent && (sent->TargetPos() || sent->Pos() == cell), "Sent to dig");
}

void TouchingHands::Activate(IncomeGeneratorInstance& building) {
    tapView(_game, viewOver(building, "Marker"));
    _game.tap(TollmarkPanelIds::POPUP_FACTORY_ACTIVATE, "Activate");
    _game.backToLevel();
    expect(building.IsGeneratingIncome(), "Activated");
}

void TouchingHands::Throw(DareDiriInstance& bomb, const ObstacleInstance& target) {
    _game.drag(bomb.Pos(), target.IdPos());
    _game.wait(0.5);
}

void TouchingHands::Collect(IncomeGeneratorInstance& building) {
    tapView(_game, viewOver(building, "Panel"), "Income/Collect");
    expect(!building.ManuelGenerated(), "Collected");
}

void TouchingHands::Upgrade(IncomeGeneratorInstance& building) {
    const int before = building.LevelIndex();
    tapView(_game, viewOver(building, "Panel"), "Tray/Upgrade");
    expect(building.LevelIndex() > before, "Upgraded");
}

void TouchingHands::Automate(IncomeGeneratorInstance& building) {
    tapView(_game, viewOver(building, "Panel"), "Tray/AutomateNow");
    expect(building.GeneratorState() == IncomeGeneratorStates::Automated, "Automated");
}

void TouchingHands::OpenGate(const GateInstance& gate) {
    using namespace TollmarkPanelIds;
    const bool isFinal = gate.IsFinalGate();
    // Whoever still learns the game lets the guide speak of the way out first.
    const auto& tutorial = _game.service<FTUEService>();
    if (isFinal && FTUEService::FTUEEnabled && !tutorial.HasCompletedFTUE(FTUESectionId::EndGateReadyToActivate))
        return _game.wait(1);
    tapView(_game, viewOverGate(_game, gate.IdPos(), "Marker"));
    if (isFinal) _game.wait(1);  // the first one explains what follows
    if (_game.shows(POPUP_LTE_INFO)) _game.back();
    _game.tap(isFinal ? POPUP_ENDLEVEL_ACTIVATE : POPUP_CHECKPOINT_ACTIVATE, "Activate");
    if (isFinal) leaveLevel();
    _game.backToLevel();
    _game.wait(1.5);  // the camera and the boxes move on
}

void TouchingHands::leaveLevel() {
    using namespace TollmarkPanelIds;
    _game.wait(0.5);
    if (_game.shows(POPUP_UNCLAIMEDREWARDS)) _game.tap(POPUP_UNCLAIMEDREWARDS, "Leave");
    const auto isOver = [this] { return _game.shows(SPLASH_SCREEN); };
    _game.waitUntil("the end of the level", [&] { return isOver() || _game.shows(POPUP_MULTIREWARDS); });
    if (!isOver()) {  // a race pays first
        tapThroughRewards(_game);
        _game.waitUntil("the end of the level", isOver);
    }
    if (!playsMiniGames) return;
    _game.waitUntilGone(SPLASH_SCREEN);
    if (currentRun()) return runTheBestWay(_game);
    waitForBoard(_game);
    pourAllAt(_game, 0);
}

void TouchingHands::OpenBox(const BoxInstance& chosen) {
    const BoxInstance box = chosen;  // others come and go meanwhile
    _game.tap(box.Pos());
    const auto& left = _game.service<BoxFactory>().Boxes();
    expect(!std::ranges::count(left, box.StateData, &BoxInstance::StateData), "Opened a box");
    if (box.RewardType() == RewardTypes::Bonus) _game.backToLevel();
}

void TouchingHands::PickUp(LevelGenericModel& thing) {
    const int id = thing.Id();
    const bool isLoot = thing.TouchableType() == WorldSpaceTouchableTypes::LevelCurrency;
    _game.tap(thing.IdPos());
    expect(thing.Id() != id, "Picked up");
    if (isLoot) return;
    _game.wait(0.5);  // the popup of a chest comes
    _game.backToLevel();
}

void TouchingHands::Ring(const MetaObstacleInstance& bell) {
    tapBell(_game, bell);
    _game.waitUntil("the bell to break", [&] { return bell.IsRemoved; });
    _game.backToLevel();
}

void TouchingHands::Upgrade(const CardInstance& card) {
    const int before = card.CardLevel();
    openTabOf(_game, "Cards");
    _game.tap(TollmarkPanelIds::HUD, "Found/" + card.CardID());
    _game.tap(TollmarkPanelIds::POPUP_CARD_INFO, "Buy");
    _game.backToLevel();
    expect(card.CardLevel() > before, "Upgraded a card");
}

void TouchingHands::Upgrade(const MetaWumbleInstance& wumble) {
    const int before = wumble.WumbleLevel();
    openWumbleTab(_game);
    _game.tap(TollmarkPanelIds::HUD, "Found/" + wumble.Data.name());
    _game.tap(TollmarkPanelIds::MAGICWUMBLES_INFOPOPUP, "Buy");
    _game.backToLevel();
    expect(wumble.WumbleLevel() > before, "Upgraded a Wumble");
}
