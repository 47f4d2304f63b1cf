#pragma once
#include "debug/console/DebugOptionRegistry.h"
#include "support/driver.h"

Player asTester(Player player);  // gives the player access to the debug console

// A game with the debug console. Its options are used by name, without touches:
//
//     Tester game({.level = 5});
//     game.write("Currency Options", "CurrencyAmount", "5k");
//     game.press("Currency Options", "GiveCurrency");
struct Tester : Driver {
    explicit Tester(Player player = {}) : Driver(asTester(std::move(player))) {}

    // These functions fail the test if the option does not exist.
    void press(std::string category, std::string name);
    void write(std::string category, std::string name, std::string text);
    void step(std::string category, std::string name, int direction = 1);
    std::string read(std::string category, std::string name) const;
    std::string printed(std::string category, std::string name);  // presses the option and returns what it logs

    DebugOptionRegistry& registry() const { return service<DebugOptionRegistry>(); }

private:
    DebugOptionRegistry::Address existing(std::string category, std::string name) const;
};

SceneObject& inConsole(std::string_view path);  // an element of the console: game.tap(inConsole("Open"))
