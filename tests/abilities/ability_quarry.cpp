#include "abilities/ability_quarry.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <utility>

#include "abilities/api/BaseAbility.h"
#include "abilities/api/IAbilityService.h"
#include "abilities/displays/AbilityVisualiser.h"
#include "app/api/AppPanelIds.h"
#include "app/api/GameModeMessages.h"
#include "collections/api/MetaWumbleSettings.h"
#include "core/config/GlobalElementRegister.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/MetaWumbleSaveData.h"
#include "engine/canvas/label.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/LevelPanelIds.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/ui/floating_views.h"
#include "level/workers/WorkerFactory.h"
#include "presentation/assets/DynamicMonoManager.h"

const char* const AbilityQuarry::StandardMap = R"("#EEEEE#", "#EEEEE#", ".ooooo.", ".......", "#GGGGG#", "#GGGGG#",
    ".......", "BB.ooo.", "BB.ooo.", "...owo.", ".......", ".......", "....... 24")";

Player AbilityQuarry::playerWith(const std::vector<OwnedWumble>& wumbles, std::string_view map, Player player) {
    player.content["levels/MainLevels.json"] =
        R"({"type": "LevelLayoutSet", "VisualLayout": "levels/SweetsTheme", "levels": ["levels/First", "levels/Second"]})";
    for (const char* file : {"levels/First.json", "levels/Second.json"}) {
        player.content[file] = R"({"type": "LevelLayout", "MiniGameSettings": "minigames/boards/Board1", "Map": [)" +
                               std::string(map) + R"(], "Legend": {
            "o": {"Obstacle": {}}, "w": {"Obstacle": {"LevelIndex": -2}}, "#": {"Barrier": {}},
            "L": {"Obstacle": {"Size": {"x": 2, "z": 2}}},
            "B": {"IncomeGenerator": {"Size": {"x": 2, "z": 2}, "IncomeGeneratorSettingsAddress": "Fudge"}},
            "G": {"Gate": {"Size": {"x": 5, "z": 2}, "GateVariation": "CheckPoint"}},
            "E": {"Gate": {"Size": {"x": 5, "z": 2}, "GateVariation": "EndOfLevel", "IsFinalGate": true}}}})";
    }
    player.content.try_emplace("settings/core/Unlocks.json",
                               R"({"type": "SystemUnlockingSettings", "AllSystemLevelUnlocks": [
        {"LevelToUnlock": 1, "SystemToUnlock": "BuildingIncome"}, {"LevelToUnlock": 1, "SystemToUnlock": "MetaWumbles"},
        {"LevelToUnlock": 1, "SystemToUnlock": "RandomObstacleRewards"},
        {"LevelToUnlock": 1, "SystemToUnlock": "FreeTimedWorkers"}, {"LevelToUnlock": 1, "SystemToUnlock": "BonusBoxes"}]})");
    player.save = [wumbles, more = player.save](AccountData& account) {
        AllMetaWumbleSaveData& collection = *account.MainCampaignData->AllMetaWumbleSaveData;
        collection.BackFillApplied = true;
        for (const OwnedWumble& owned : wumbles) {
            for (const auto* wumble : GlobalElementRegister::AllAssetsOfType<MetaWumbleData>()) {
                if (owned.name == (wumble->FoundInEvents ? "" : "all") || owned.name == wumble->name())
                    collection.SaveDataList.emplace_back(
                        MetaWumbleSaveData{.ID = wumble->Id, .Level = owned.level, .IsNew = false});
            }
        }
        if (more) more(account);
    };
    return player;
}

AbilityQuarry::AbilityQuarry(const std::vector<OwnedWumble>& wumbles, std::string_view map, Player player)
    : Driver(playerWith(wumbles, map, std::move(player))) {
    const double usual = std::exchange(frameSeconds, 0.25);
    wait(10);
    frameSeconds = usual;
    backToLevel();
}

ElementId AbilityQuarry::idOf(const std::string& ability) { return authored<BaseAbility>(ability).Id; }

void AbilityQuarry::force(const std::string& ability) {
    IAbilityService& abilities = service<IAbilityService>();
    for (const IAbilityHolder* holder : abilities.GetActiveHolders()) {
        for (int index = 0; index < holder->AbilityCount(); ++index) {
            if (holder->GetAbility(index)->Id == idOf(ability) &&
                abilities.SetAbilityForceTrigger(*holder, index, true))
                return;
        }
    }
    fail("No active Wumble has " + ability);
}

void AbilityQuarry::tune(const std::string& ability, std::string_view fields) {
    const ContentClass& kind = *ContentClass::find(ability + "Ability");
    BaseAbility* asset = &authored<BaseAbility>(ability);
    EXPECT_TRUE(readFields(kind.type(), kind.fields(asset), fields, {ability}));
}

WorkerInstanceBase& AbilityQuarry::addWorker(GridVector cell, int levelIndex) {
    WorkerFactory& workers = service<WorkerFactory>();
    workers.CreateNewWorkerInstance(levelIndex, RewardBoxTypes::None, cell, -1, true);
    return *workers.TryGetWorkerAtPosition(cell);
}

void AbilityQuarry::merge(int levelIndex) {
    WorkerFactory& workers = service<WorkerFactory>();
    if (const WorkerInstanceBase* earlier = workers.TryGetWorkerAtPosition({3, 0}))
        workers.TryRemoveWorkerWithId(earlier->Id());
    addWorker({1, 0}, levelIndex);
    addWorker({3, 0}, levelIndex);
    wait(0.5);
    drag({1, 0}, {3, 0});
}

void AbilityQuarry::dig(GridVector cell) {
    auto& obstacles = service<ObstacleFactory>();
    obstacles.DestroyObstacle(cell);
    waitUntil("the obstacle breaks", [&] { return !obstacles.TryGetAtPosition(cell); });
}

void AbilityQuarry::activateBuilding() {
    dig(Building);
    tapView(*this, viewOver(building(), "Marker"));
    tap(TollmarkPanelIds::POPUP_FACTORY_ACTIVATE, "Activate");
}

void AbilityQuarry::automateBuilding() {
    dig(Building);
    building().Unlock(true);
    building().Automate(false);
    wait(1.1);
}

void AbilityQuarry::upgradeToMilestone() {
    const auto& upgrades = record<IncomeGeneratorUpgradedEvent>();
    grant(CurrencyTypes::Gold, building().Upgrader.GetCostForMilestoneUpgrade());
    wait(1.1);
    while (upgrades.empty() || !upgrades.back().hasReachedMilestone)
        tapView(*this, viewOver(building(), "Panel"), "Tray/Upgrade");
}

void AbilityQuarry::openCheckpoint() {
    if (!building().IsActivated()) automateBuilding();
    dig(Checkpoint);
    tapView(*this, viewOverGate(*this, Checkpoint, "Marker"));
    tap(TollmarkPanelIds::POPUP_CHECKPOINT_ACTIVATE, "Activate");
}

void AbilityQuarry::enterNextLevel() {
    openCheckpoint();
    backToLevel();
    dig(FinalGate);
    tapView(*this, viewOverGate(*this, FinalGate, "Marker"));
    tap(TollmarkPanelIds::POPUP_ENDLEVEL_ACTIVATE, "Activate");
    waitUntil("the end of the level", [this] { return shows(TollmarkPanelIds::SPLASH_SCREEN); });
    backToLevel();
}

int AbilityQuarry::timesResolved(const std::string& ability) const {
    return int(std::ranges::count(resolved, idOf(ability), &AbilityResolvedEvent::AbilityId));
}

std::vector<double> AbilityQuarry::goldFromAbilities() const {
    std::vector<double> amounts;
    for (const GrantCurrencyEvent& each : grants) {
        if (each.Type == CurrencyTypes::Gold && each.CollectionMethod == CollectionMethodTypes::FromAbility)
            amounts.push_back(each.Amount);
    }
    return amounts;
}

ObstacleInstance& AbilityQuarry::obstacle(GridVector cell) const {
    ObstacleInstance* found = service<ObstacleFactory>().TryGetAtPosition(cell);
    if (!found) fail("No obstacle stands at " + cell.ToString());
    return *found;
}

double AbilityQuarry::damageAt(GridVector cell) const { return obstacle(cell).MaxHealth - obstacle(cell).HealthLeft(); }

int AbilityQuarry::damagedObstacles() const {
    return int(
        std::ranges::count_if(service<ObstacleFactory>().RemainingObstaclesByList(),
                              [](const ObstacleInstance* each) { return each->HealthLeft() < each->MaxHealth; }));
}

double AbilityQuarry::dpsAtLevel(int levelIndex) const {
    const WorkerFactory& workers = service<WorkerFactory>();
    return workers.GetTotalDirectDPSWithAllBonusesAdded(workers.GetWorkerDirectDPSAtLevel(levelIndex));
}

double AbilityQuarry::incomePerSecond() const {
    return service<IncomeGeneratorFactory>().CurrentTotalIncomePerSecond();
}

IncomeGeneratorInstance& AbilityQuarry::building() const {
    return *service<IncomeGeneratorFactory>().TryGetInstanceWithID(Building);
}

bool isFlyingOut(Driver& game, std::string_view text) {
    for (const Label* label : game.find(TollmarkPanelIds::HUD, "FlyOuts").allBelow<Label>()) {
        if (label->object().activeInHierarchy() && label->text() == text) return true;
    }
    return false;
}

std::vector<SceneObject*> inUse(std::string_view name) {
    std::vector<SceneObject*> objects;
    for (DynamicMonoManager* each : findAll<DynamicMonoManager>()) {
        if (each->object().name == name && each->object().activeInHierarchy()) objects.push_back(&each->object());
    }
    return objects;
}

namespace {
enum class DisplayEnd { Watched, SavedMeanwhile, CutShort, LevelLeft, WindowClosed };

class KindTest : public testing::Test {
public:
    KindTest(KindRow::Description row, DisplayEnd end) : _row(std::move(row)), _end(end) {}

    void TestBody() override {
        AbilityQuarry game({_row.wumble}, _row.map);
        const int atTheStart = game.timesResolved(_row.ability);  // some abilities trigger at the start of each level
        game.force(_row.ability);
        playUntilItTriggers(game);
        game.wait(0.25);
        if (!_row.isInstant) ASSERT_EQ(game.timesResolved(_row.ability), atTheStart) << "its display is under way";

        if (_end == DisplayEnd::SavedMeanwhile) {
            publish(SaveGameEvent{.ForceSave = true});
            EXPECT_EQ(game.timesResolved(_row.ability), atTheStart + 1) << "the save has what caused it";
        }
        if (_end == DisplayEnd::Watched || _end == DisplayEnd::SavedMeanwhile) watch(game);
        if (_end == DisplayEnd::CutShort) cutShort(game);
        if (_end == DisplayEnd::LevelLeft) leaveTheLevel(game);
        if (_end == DisplayEnd::WindowClosed) {
            const double saved = unearnedGold(game);
            game.restart();
            EXPECT_NEAR(unearnedGold(game), saved, 1) << "all that was granted is in the save, in whole coins";
        } else {
            EXPECT_EQ(game.whatIsHeld(), "");
            _row.check(game);
            game.kill();  // the game was saved when the presentation ended
            game.start();
        }
        game.backToLevel();
        EXPECT_EQ(game.timesResolved(_row.ability), atTheStart + 1);
        _row.check(game);
    }

private:
    void playUntilItTriggers(AbilityQuarry& game) const {
        const ElementId wanted = AbilityQuarry::idOf(_row.ability);
        auto interrupt = [&](const AbilityTriggeredEvent& each) {
            if (each.AbilityId == wanted) game.interruptAt = game.time();
        };
        const MessageListener<AbilityTriggeredEvent, decltype(interrupt)> listening(interrupt);
        try {
            _row.cause(game);
            for (int i = 0; i < 20; ++i) {
                game.backToLevel();
                game.wait(0.25);
            }
            game.fail(_row.ability + " has not triggered");
        } catch (const Driver::Interrupted&) {
            game.interruptAt = 1e18;
        }
    }
    void watch(AbilityQuarry& game) const {
        const auto& saves = game.record<SaveGameEvent>();
        const std::string source = "ResolveAbility_" + AbilityQuarry::idOf(_row.ability).ToString();
        const auto isOver = [&] { return std::ranges::count(saves, source, &SaveGameEvent::Source) > 0; };
        for (int step = 10; step < 50 && !isOver(); ++step) {
            game.picture(format("{}{}_{}", _row.ability, _row.variant, step));
            game.wait(0.2);
        }
        EXPECT_TRUE(_row.isInstant || isOver()) << "no display waits for a time-out";
        game.wait(2);
    }
    static void cutShort(AbilityQuarry& game) {
        game.service<AbilityVisualiser>().CutAllShort();
        game.wait(1.5);
    }
    static void leaveTheLevel(AbilityQuarry& game) {
        publish(LoadMiningGameEvent());
        game.waitUntil("the level ends", [&] { return game.shows(TollmarkPanelIds::SPLASH_SCREEN); });
        game.backToLevel();
    }
    // Returns the gold that did not come from a recorded grant. It only changes if something is bought, or if a grant
    // is lost.
    static double unearnedGold(const AbilityQuarry& game) {
        double gold = game.wallet(CurrencyTypes::Gold);
        for (const GrantCurrencyEvent& each : game.grants) gold -= each.Type == CurrencyTypes::Gold ? each.Amount : 0;
        return gold;
    }

    KindRow::Description _row;
    DisplayEnd _end;
};
}  // namespace

KindRow::KindRow(Description description) {
    for (const auto& [end, name] : {std::pair(DisplayEnd::Watched, "_Watched"),
                                    {DisplayEnd::SavedMeanwhile, "_SavedMeanwhile"},
                                    {DisplayEnd::CutShort, "_CutShort"},
                                    {DisplayEnd::LevelLeft, "_LevelLeft"},
                                    {DisplayEnd::WindowClosed, "_WindowClosed"}}) {
        testing::RegisterTest("AbilityKinds", (description.ability + description.variant + name).c_str(), nullptr,
                              nullptr, __FILE__, __LINE__,
                              [description, end]() -> testing::Test* { return new KindTest(description, end); });
    }
}
