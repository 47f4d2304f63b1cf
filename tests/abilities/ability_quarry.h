#pragma once
#include "abilities/api/AbilityMessages.h"
#include "core/config/GlobalElementRegister.h"
#include "core/save/CurrencyMessages.h"
#include "engine/base/error.h"
#include "support/driver.h"

class IncomeGeneratorInstance;
class ObstacleInstance;
class WorkerInstanceBase;

// A Wumble that the player owns. Levels count from 1. Some Wumbles unlock a second ability at level 4.
struct OwnedWumble {
    std::string name;  // file name; "all" stands for every Wumble that is found outside events
    int level = 1;
};

// The whole game, with two levels that have the same small map. Only Wumbles, the income of buildings, random obstacle
// rewards and the launcher are unlocked. The constructor waits until abilities can play their cast animation. Nobody
// digs unless a test places a worker next to an obstacle.
struct AbilityQuarry : Driver {
    static constexpr GridVector Building{0, 4}, Checkpoint{1, 7}, FinalGate{1, 11}, Weak{4, 3}, WalledIn{4, 4};
    static const char* const StandardMap;

    // `map` has the same format as in oneLevel(), with four more symbols: "w" is a weak obstacle, "L" one of 2 x 2
    // cells, "B" a building (2 x 2), and "G" a checkpoint (5 x 2).
    explicit AbilityQuarry(const std::vector<OwnedWumble>& wumbles, std::string_view map = StandardMap,
                           Player player = {});
    static Player playerWith(const std::vector<OwnedWumble>& wumbles, std::string_view map = StandardMap,
                             Player player = {});
    // Returns the asset of an ability or Wumble by its file name. Throws if there is none.
    template <class T>
    static T& authored(const std::string& name) {
        for (T* asset : GlobalElementRegister::AllAssetsOfType<T>()) {
            if (asset->name() == name) return *asset;
        }
        throw Error("There is no {} '{}'", typeName<T>(), name);
    }

    static ElementId idOf(const std::string& ability);  // by its file name
    void force(const std::string& ability);             // triggers it at the next opportunity, whatever its chance
    // Overrides fields of an ability's asset until the next start. `fields` is a JSON object.
    static void tune(const std::string& ability, std::string_view fields);

    // These functions perform the actions that trigger abilities. Most of them return before the ability has taken
    // effect.

    WorkerInstanceBase& addWorker(GridVector cell, int levelIndex = 0);
    void merge(int levelIndex = 0);  // merges two new workers at (3, 0)
    void activateBuilding();
    void automateBuilding();  // does not trigger the abilities that react to an activation
    void upgradeToMilestone();
    void openCheckpoint();
    void dig(GridVector cell);
    void enterNextLevel();

    // These functions return what the abilities have done, and the state of the level. Counts and lists include what
    // happened before a restart.

    int timesResolved(const std::string& ability) const;
    std::vector<double> goldFromAbilities() const;
    double damageAt(GridVector cell) const;  // fails if there is no obstacle on the cell
    int damagedObstacles() const;
    double dpsAtLevel(int levelIndex) const;
    double incomePerSecond() const;
    IncomeGeneratorInstance& building() const;
    ObstacleInstance& obstacle(GridVector cell) const;

    const std::vector<AbilityTriggeredEvent>& triggered = record<AbilityTriggeredEvent>();
    const std::vector<AbilityResolvedEvent>& resolved = record<AbilityResolvedEvent>();
    const std::vector<GrantCurrencyEvent>& grants = record<GrantCurrencyEvent>();
};

bool isFlyingOut(Driver& game, std::string_view text);
std::vector<SceneObject*> inUse(std::string_view name);  // returns the active instances of a pooled prefab

// Registers the tests of one ability. Each ability has a row in its test file:
//
//     const KindRow goad({.ability = "Goad", .wumble = {"Whisket"}, .cause = …, .check = …});
//
// Each row becomes five tests, in which the ability's presentation is watched to its end, watched with a forced save in
// between, cut short, ended by leaving the level, or ended by closing the window. In each test, the forced ability must
// take effect exactly once, and `check` must pass, also after a restart. To draw the presentation:
//
//     tools/gallery --flow 'AbilityKinds.Goad_Watched' FOLDER
struct KindRow {
    struct Description {
        std::string ability;
        std::string variant;  // distinguishes the rows of an ability that has several
        OwnedWumble wumble;
        std::string map = AbilityQuarry::StandardMap;
        // performs the action that triggers the ability; the test then closes any popups until the ability triggers
        std::function<void(AbilityQuarry& game)> cause;
        std::function<void(AbilityQuarry& game)> check;
        bool isInstant = false;  // whether the ability may take effect in the first 0.25 s of its presentation
    };
    explicit KindRow(Description description);
};
