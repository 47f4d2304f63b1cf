#pragma once
#include "abilities/api/AbilityMessages.h"
#include "core/config/GlobalElementRegister.h"
#include "core/save/CurrencyMessages.h"
#include "engine/base/error.h"
#include "support/driver.h"

class IncomeGeneratorInstance;
class ObstacleInstance;
class WorkerInstanceBase;

// A Wumble by the name of its file. Its level counts from 1; the fourth brings a second ability.
struct OwnedWumble {
    std::string name;  // "all" means all that are found without an event
    int level = 1;
};

// The whole game in two levels of one small map, with nothing unlocked but Wumbles, income and the launcher. It begins
// when casts are shown. Nobody digs unless a test puts a worker beside something.
//
//     12  #EEEEE#    E  the last gate
//     11  #EEEEE#
//     10  .ooooo.
//      9  .......
//      8  #GGGGG#    G  a checkpoint
//      7  #GGGGG#
//      6  .......
//      5  BB.ooo.    B  a building
//      4  BB.ooo.       (4, 4) is walled in
//      3  ...owo.    w  weaker than the others
//   0..2  .......
struct AbilityQuarry : Driver {
    static constexpr GridVector Building{0, 4}, Checkpoint{1, 7}, FinalGate{1, 11}, Weak{4, 3}, WalledIn{4, 4};
    static const char* const StandardMap;

    // The map has the form of oneLevel's, and the legend above.
    explicit AbilityQuarry(const std::vector<OwnedWumble>& wumbles, std::string_view map = StandardMap,
                           Player player = {});
    static Player playerWith(const std::vector<OwnedWumble>& wumbles, std::string_view map = StandardMap,
                             Player player = {});
    // An ability or a Wumble by its name.
    template <class T>
    static T& authored(const std::string& name) {
        for (T* asset : GlobalElementRegister::AllAssetsOfType<T>()) {
            if (asset->name() == name) return *asset;
        }
        throw Error("There is no {} '{}'", typeName<T>(), name);
    }

    static ElementId idOf(const std::string& ability);                      // by the name of its file
    void force(const std::string& ability);                                 // at its next occasion, whatever its chance
    static void tune(const std::string& ability, std::string_view fields);  // as in its file, until the next start

    // What sets abilities off. Each ends with the player's last touch.
    WorkerInstanceBase& addWorker(GridVector cell, int levelIndex = 0);
    void merge(int levelIndex = 0);  // two new workers, at (3, 0)
    void activateBuilding();
    void automateBuilding();  // without touches; abilities do not hear of the activation
    void upgradeToMilestone();
    void openCheckpoint();
    void dig(GridVector cell);
    void enterNextLevel();

    // What came of it, also before a restart.
    int timesResolved(const std::string& ability) const;
    std::vector<double> goldFromAbilities() const;
    double damageAt(GridVector cell) const;  // of an obstacle that still stands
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
std::vector<SceneObject*> inUse(std::string_view name);  // the instances of a prefab that are out of their pool

// A row in the table of all kinds, in that kind's file of tests:
//
//     const KindRow goad({.ability = "Goad", .wumble = {"Whisket"}, .cause = …, .check = …});
//
// It becomes five tests, in which the display is watched to its end, with or without a forced save meanwhile, cut
// short, or ended by leaving the level or closing the window. In each the forced ability takes effect once, `check`
// passes before and after a restart, and nothing is left held. tools/gallery --flow 'AbilityKinds.Goad_Watched' FOLDER
// draws the display.
struct KindRow {
    struct Description {
        std::string ability;
        std::string variant;  // where a kind has several rows
        OwnedWumble wumble;
        std::string map = AbilityQuarry::StandardMap;
        std::function<void(AbilityQuarry& game)> cause;  // popups between it and the trigger are tapped away
        std::function<void(AbilityQuarry& game)> check;
        bool isInstant = false;  // it may take effect before its display has run for a quarter of a second
    };
    explicit KindRow(Description description);
};
