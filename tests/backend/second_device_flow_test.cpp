#include <gtest/gtest.h>

#include "backend/client/ServerService.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "engine/platform/options.h"
#include "engine/storage/files.h"
#include "outside/signin/LocalSignIn.h"
#include "support/driver.h"

namespace {
AccountLinkResult signInAndLink(Driver& game) {
    ServerService& server = ServerService::ServerInterpreter();
    game.service<LocalSignIn>().Next = LocalSignIn::Outcomes::Succeed;
    Task<std::string> token = server.LoginToGooglePlayServices(LoginFlags::AllMethods, false);
    game.waitUntil("the token", [&] { return token.done(); });
    Task<AccountLinkResult> link = server.LinkGooglePlayAccount(token.result(), false);
    game.waitUntil("the link", [&] { return link.done(); });
    return link.result();
}
}  // namespace

TEST(SecondDevice, GetsTheProgressOfTheFirstOnlyByChoice) {
    const TemporaryFolder cloud;
    const auto share = [&](Scope& program) { program.get<ProgramOptions>().backend = cloud.path(); };
    {
        Driver first({.level = 3, .prepare = share});
        EXPECT_EQ(signInAndLink(first), AccountLinkResult::Successful);
        publish(SaveGameEvent{.ForceSave = true});
        first.wait(1);
    }
    Driver second({.date = DateTime::Of(2026, 3, 5), .prepare = share});
    EXPECT_EQ(signInAndLink(second), AccountLinkResult::LinkedAccountAlreadyClaimed);
    second.restart();  // without an answer; its newer save must not get into the other account
    second.wait(1);
    EXPECT_EQ(second.level(), 1);

    EXPECT_EQ(signInAndLink(second), AccountLinkResult::LinkedAccountAlreadyClaimed);
    ServerService::ServerInterpreter().RememberGooglePlaySignIn();
    run(second.service<IPlayerDataService>().LocalClearData());
    second.waitUntil("the end", [&] { return second.wantsToQuit(); });
    second.restart();
    EXPECT_EQ(second.level(), 3);
}
