#pragma once
#include "debug/console/DebugOptionRegistry.h"
#include "support/driver.h"

Player asTester(Player player);  // the account has the password of the console

// A game with the console, whose options are used by name, without touches:
//
//     Tester game({.level = 5});
//     game.write("Currency Options", "Amount", "5k");
//     game.press("Currency Options", "GiveGems");
struct Tester : Driver {
    explicit Tester(Player player = {}) : Driver(asTester(std::move(player))) {}

    // Each fails the test when there is no such option.
    void press(std::string category, std::string name);
    void write(std::string category, std::string name, std::string text);
    void step(std::string category, std::string name, int direction = 1);
    std::string read(std::string category, std::string name) const;
    std::string printed(std::string category, std::string name);  // what pressing it writes into the log

    DebugOptionRegistry& registry() const { return service<DebugOptionRegistry>(); }

private:
    DebugOptionRegistry::Address existing(std::string category, std::string name) const;
};

SceneObject& inConsole(std::string_view path);  // for touches: game.tap(inConsole("Open"))
