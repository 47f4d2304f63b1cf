#pragma once
#include "debug/autoplayer/SimulatorService.h"
#include "engine/base/log.h"
#include "engine/platform/events.h"
#include "support/driver.h"

// Lets the simulator play until it ends the program, and keeps what it has said. It goes on from where the game stands;
// one that has not started yet starts as with --simulate.
struct SimulatedRun {
    explicit SimulatedRun(Driver& game) {
        const LogListener listener([this](const LogEntry& entry) {
            if (std::string_view(entry.place.file).ends_with("SimulatorService.cpp")) lines.emplace_back(entry.text);
        });
        const auto& quits = game.record<QuitProgram>();
        std::optional<Scope> scope;
        if (game.isRunning()) {
            scope.emplace("Simulator", game.service<Scope>().parent());
            scope->eager<SimulatorService>();
            scope->build();
        } else {
            game.launch();
        }
        game.waitUntil("the end of the simulation", [&] { return !quits.empty(); }, 1e6);
        status = quits.front().status;
    }

    std::vector<std::string> lines;
    int status = -1;
};
