// Tries all short sequences of actions by one player with two computers and a cloud save. At each start, `Choose`
// decides which game to continue. The rest of PlayerDataService's behaviour is simulated here, without a disk or
// network.
#include <gtest/gtest.h>

#include <algorithm>
#include <optional>
#include <utility>

#include "core/save/data/SaveVersion.h"

namespace {
using Events = unsigned;  // one bit for each action of the player, in chronological order

struct SavedGame {
    SaveVersion Version;
    Events Past = 1, Has = 1;        // all actions in the game's history; the actions whose results it still contains
    Events Paid = 0, Delivered = 0;  // orders, as recorded in IAPSaveData
};

enum class Connection { Closed, Answers, TakesNothing, TakesItLate, IsAway };

struct Computer {
    SavedGame Disk, Game;
    Connection State = Connection::Closed;  // whether the game is open, and how its connection behaves
    std::vector<SavedGame> Copies;
};

struct World {
    Computer Computers[2];
    SavedGame InCloud;
    std::optional<SavedGame> OnItsWay;  // an upload in flight
    Events Done = 1, Orders = 0;
    // `Deleted`: all actions in the histories of deleted games. `Gone`: the actions whose results these games still
    // contained, and all actions in the histories of the copies that were deleted with them.
    Events Deleted = 0, Gone = 0;
    int Happenings = 0;
    std::string Story, Fault;

    World() {
        InCloud.Version.UniqueGameId = "first";
        for (int deed = 0; deed < 5; ++deed) InCloud.Version.CountDeed();
        for (Computer& each : Computers) each.Disk = InCloud;
    }

    void Write(Computer& at) {
        at.Disk = at.Game;
        if (at.State == Connection::Answers) InCloud = at.Game;
        if (at.State == Connection::TakesItLate) OnItsWay = at.Game;
    }

    void Get(Computer& at, Events events) {
        at.Game.Has |= events;
        at.Game.Version.CountDeed();
        Write(at);
    }

    void Play(Computer& at, Events event) {
        Done |= event;
        at.Game.Past |= event;
        Get(at, event);
    }

    Events Next() { return 2u << Happenings++; }

    // Chooses between this computer's game and the cloud's. Returns whether the cloud's was chosen.
    bool Meet(Computer& at) {
        const SaveConflictResolution choice = Choose(at.Game.Version, InCloud.Version, DateTime());
        SavedGame &winner = choice.TakesTheirs ? InCloud : at.Game, &loser = choice.TakesTheirs ? at.Game : InCloud;
        if ((loser.Past & ~winner.Past) && !((winner.Past | winner.Has) & ~loser.Past)) Fault = "a mere look has won";
        winner.Paid |= loser.Paid;
        if (!choice.TakesTheirs) return false;
        if (choice.KeepsOther) at.Copies.push_back(at.Game);
        if (choice.Reason == SaveConflictReasons::BegunAfterADeletion)
            std::erase_if(at.Copies, [&](const SavedGame& copy) { return copy.Version.IsPartOf(InCloud.Version); });
        at.Game = InCloud;
        return true;
    }

    void Open(Computer& at, Connection state) {
        at.State = state;
        at.Game = at.Disk;
        if (state != Connection::IsAway) Meet(at);
        at.Game.Version.UniqueGameId = std::string(1, char('A' + Happenings++));
        at.Game.Version.IncrementGameLoaded();
        Write(at);
        if (const Events missing = at.Game.Paid & ~at.Game.Delivered) {
            at.Game.Delivered |= missing;
            Get(at, missing);
        }
    }

    void HearFromTheCloud(Computer& at) {
        at.State = Connection::Answers;
        uint64_t& starts = at.Game.Version.LoadedGameCount;
        starts = std::max(starts, InCloud.Version.LoadedGameCount);
        const bool isReplaced = Meet(at);
        Write(at);
        if (isReplaced) at.State = Connection::Closed;
    }

    void Buy(Computer& at) {
        const Events order = Next();
        Orders |= order;
        at.Game.Paid |= order;
        at.Game.Delivered |= order;
        Play(at, order);
    }

    void DeleteAll(Computer& at) {
        Deleted |= at.Game.Past;
        Gone |= at.Game.Has;
        for (const SavedGame& copy : at.Copies) Gone |= copy.Past;
        at.Copies.clear();
        at.Game.Past |= Next();
        at.Game.Has = at.Game.Paid = 0;
        at.Game.Version.LoadedGameCount = 0;
        ++at.Game.Version.Deletions;
        Write(at);
        at.State = Connection::Closed;
    }
};

bool isClosed(const World&, const Computer& at) { return at.State == Connection::Closed; }
bool isOpen(const World& world, const Computer& at) { return !isClosed(world, at); }
template <Connection State>
void open(World& world, Computer& at) {
    world.Open(at, State);
}

const struct {
    const char* Name;
    bool (*IsPossible)(const World& world, const Computer& at);
    void (*Do)(World& world, Computer& at);
} steps[] = {
    {"opens the game", isClosed, open<Connection::Answers>},
    {"opens it, and the cloud takes nothing", isClosed, open<Connection::TakesNothing>},
    {"opens it, and the cloud takes all late", isClosed, open<Connection::TakesItLate>},
    {"opens it without the cloud", isClosed, open<Connection::IsAway>},
    {"hears from the cloud", [](const World&, const Computer& at) { return at.State == Connection::IsAway; },
     [](World& world, Computer& at) { world.HearFromTheCloud(at); }},
    {"plays", isOpen, [](World& world, Computer& at) { world.Play(at, world.Next()); }},
    {"buys", isOpen, [](World& world, Computer& at) { world.Buy(at); }},
    {"deletes all", isOpen, [](World& world, Computer& at) { world.DeleteAll(at); }},
    {"is closed", isOpen, [](World&, Computer& at) { at.State = Connection::Closed; }},
    {"has its upload arrive",
     [](const World& world, const Computer& at) { return &at == world.Computers && world.OnItsWay; },
     [](World& world, Computer&) { world.InCloud = *std::exchange(world.OnItsWay, {}); }},
};

// Opens the game twice on each computer, and returns what is wrong afterwards. Returns an empty string if all is well.
std::string faultAfter(World world) {
    for (int visit = 0; visit < 4; ++visit) world.Open(world.Computers[visit % 2], Connection::Answers);
    const auto& [first, second] = world.Computers;
    Events copies = 0;
    for (const Computer& each : world.Computers) {
        for (const SavedGame& copy : each.Copies) {
            copies |= copy.Has;
            if (copy.Has && !(copy.Has & ~world.Deleted)) return "a copy is left of what was deleted";
        }
    }
    const Events game = first.Disk.Has;
    if (game != second.Disk.Has) return "each computer stays with a game of its own";
    const Events lost = world.Done & ~world.Deleted & ~world.Gone & ~game;
    if (game & world.Deleted & ~world.Orders) return "a deleted game is back";
    if (lost & world.Orders) return "what was paid for is lost";
    if (lost & ~copies) return "what was played is lost, without a copy";
    return world.Fault;
}

int tryOut(const World& before, int stepsLeft) {
    int histories = 0;
    for (const auto& step : steps) {
        for (const int computer : {0, 1}) {
            if (!step.IsPossible(before, before.Computers[computer])) continue;
            World after = before;
            step.Do(after, after.Computers[computer]);
            after.Story += format("\n{} {}", computer ? "The laptop" : "The desktop", step.Name);
            const std::string fault = faultAfter(after);
            EXPECT_EQ(fault, "") << after.Story;
            ++histories;
            if (fault.empty() && stepsLeft > 1) histories += tryOut(after, stepsLeft - 1);
        }
    }
    return histories;
}
}  // namespace

TEST(ShortHistories, LoseNothingThatWasPlayedOrPaid) {
    World closed, playedOn;
    playedOn.Open(playedOn.Computers[0], Connection::Answers);
    playedOn.Play(playedOn.Computers[0], playedOn.Next());
    playedOn.Story = "\nThe desktop is played on";
    EXPECT_GT(tryOut(closed, 4), 5'000);
    EXPECT_GT(tryOut(playedOn, 4), 5'000);
}
