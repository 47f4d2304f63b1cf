#include "debug/sweep.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "core/save/data/AccountData.h"
#include "core/save/data/SaveVersion.h"
#include "debug/console/KeptLog.h"
#include "engine/base/game.h"

void expectReadingChangesNothing(Tester& game) {
    const std::string save = toJson(game.account()).write();
    const int logged = game.service<KeptLog>().Version();
    for (const std::string& category : game.registry().Categories()) {
        for (const auto& option : game.registry().OptionsIn(category)) {
            EXPECT_FALSE(game.read(category, option->Name).starts_with("Error: ")) << category << ": " << option->Name;
            ASSERT_EQ(game.service<KeptLog>().Version(), logged) << category << ": " << option->Name;
        }
        ASSERT_TRUE(toJson(game.account()).write() == save) << category;
    }
}

static void useEveryOption(Tester& game, const std::string& category, const std::string& typed) {
    for (const auto& option : game.registry().OptionsIn(category)) {
        const DebugOptionRegistry::Address address{category, option->Name};
        game.note(option->Name + " with " + typed);
        Game::current().timeScale = 1;
        // wait while the level reloads
        for (int i = 0; i < 200 && game.registry().OptionsIn(category).empty(); ++i) game.frame();
        if (option->IsDrastic) continue;
        switch (option->Kind) {
            case DebugOption::Kinds::Button: game.registry().Press(address); break;
            case DebugOption::Kinds::Field: game.registry().Write(address, typed); break;
            case DebugOption::Kinds::Stepper: game.registry().Step(address, 1); break;
            case DebugOption::Kinds::Switch: game.registry().Write(address, DebugText(typed == "0")); break;
            case DebugOption::Kinds::Value: break;
        }
        game.frame();
        game.frame();
        EXPECT_FALSE(game.registry().Read(address).starts_with("Error: ")) << option->Name << " with " << typed;
    }
}

void sweepPages(int share, Player player, void (*enter)(Tester& game)) {
    std::vector<std::string> categories;
    {
        Tester game(player);
        enter(game);
        categories = game.registry().Categories();
        game.close();
    }
    const char* only = std::getenv("SWEEP");
    for (size_t i = size_t(share); i < categories.size(); i += sweepShares) {
        if (only && categories[i] != only) continue;
        SCOPED_TRACE(categories[i]);
        Tester game(player);
        enter(game);
        std::vector<std::string> answers;
        const LogListener listener([&answers](const LogEntry& entry) {
            if (entry.level == LogLevel::Error) answers.emplace_back(entry.text);
        });
        for (const char* typed : {"0", "-1", "1e300"}) useEveryOption(game, categories[i], typed);
        Game::current().timeScale = 1;
        game.wait(3);
        for (const std::string& answer : answers) game.expectError(answer);
        game.restart();
        EXPECT_EQ(game.account().SaveVersion->SaveGameSource.find("Corrupted"), std::string::npos);
    }
}
