// Benchmarks of the drop board: building it, and running it with 300 coins piled up on a locked gate.
#include <benchmark/benchmark.h>

#include "drawn_game.h"
#include "engine/scene/prefab.h"
#include "minigames/jubbledrop/JDManager.h"
#include "minigames/mini_game_player.h"

// The third board, with a locked gate that never opens.
struct HeapedBoard : Driver {
    HeapedBoard() {
        Asset<JubbleDropSettings>("minigames/boards/Board3")->AllLockedGates[0].UnlockRequirement = 9999;
        enterMiniGame(*this, "minigames/boards/Board3");
        JDManager& board = waitForBoard(*this);
        frameSeconds = 1. / 60;
        for (int i = 0; board.AllBalls().size() < 300; ++i) {
            board.SpawnBall({float(i % 7) - 3.1f, 9.5f, 0}, {.PrefabVariant = i % 3}, 0.5f);
            frame();
        }
        wait(2);
    }
    ~HeapedBoard() { close(); }
};

// A frame without rendering: one physics step, plus the game's update.
static void boardHeapStep(benchmark::State& state) {
    HeapedBoard game;
    for (auto _ : state) game.frame();
    state.counters["coins"] = double(currentBoard()->AllBalls().size());
}
BENCHMARK(boardHeapStep)->Unit(benchmark::kMillisecond)->Iterations(rounds(200));

static void boardHeapDrawn(benchmark::State& state) {
    Device device(Device::Kind::Offscreen, 540, 960);
    HeapedBoard game;
    Screen::current().resize({540, 960});
    const auto frame = [&] {
        game.frame();
        drawToItsEnd(device);
    };
    for (int i = 0; i < 40; ++i) frame();
    for (auto _ : state) frame();
    state.counters["fps"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
}
BENCHMARK(boardHeapDrawn)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Iterations(rounds(100));

// Builds the board without its models. They load when the board is first drawn, behind the splash screen.
static void boardBuilding(benchmark::State& state) {
    Driver game;
    enterMiniGame(game, "minigames/boards/Board1");
    Scope& scope = waitForBoard(game).object().scope();
    for (auto _ : state) {
        auto& board = *spawn("minigames/jubbledrop/DropManager", scope).get<JDManager>();
        board.SetGameSettings({.BaseMiniGameSettings = Asset<BaseMiniGameSettings>("minigames/boards/Board3")});
        run(board.LoadMiniGame());
        board.object().destroy();
    }
    game.close();
}
BENCHMARK(boardBuilding)->Unit(benchmark::kMillisecond)->Iterations(rounds(5));
