#pragma once
#include "debug/autoplayer/SimulatorService.h"
#include "engine/base/log.h"
#include "engine/platform/events.h"
#include "support/driver.h"

// Runs the simulator until it quits the program, and records the lines that it logs. A running game continues from its
// current state. A game that is not running must have ProgramOptions::simulate set, as with --simulate.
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
