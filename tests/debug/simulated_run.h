#pragma once
#include "debug/autoplayer/SimulatorService.h"
#include "engine/base/log.h"
#include "engine/platform/events.h"
#include "support/driver.h"

// Lets the simulator play from where the game stands until it ends the program, and keeps what it has said.
struct SimulatedRun {
    explicit SimulatedRun(Driver& game) {
        const LogListener listener([this](const LogEntry& entry) {
            if (std::string_view(entry.place.file).ends_with("SimulatorService.cpp")) lines.emplace_back(entry.text);
        });
        const auto& quits = game.record<QuitProgram>();
        Scope scope("Simulator", game.service<Scope>().parent());
        scope.eager<SimulatorService>();
        scope.build();
        game.waitUntil("the end of the simulation", [&] { return !quits.empty(); }, 3600);
        status = quits.front().status;
    }

    std::vector<std::string> lines;
    int status = -1;
};
