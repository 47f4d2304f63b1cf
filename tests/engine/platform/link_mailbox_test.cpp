#include "engine/platform/link_mailbox.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <future>

#include "engine/base/descriptor_watch.h"
#include "engine/platform/events.h"
#include "engine/storage/files.h"
#include "support/heard.h"

// Returns how many times the window was asked to come to the front since the previous call.
static int raises() {
    SDL_Event event;
    int count = 0;
    while (SDL_PeepEvents(&event, 1, SDL_GETEVENT, SDL_USEREVENT, SDL_USEREVENT) == 1) ++count;
    return count;
}

TEST(LinkMailbox, KeepsEveryLinkUntilSomebodyHearsAndShowsTheWindowAtOnce) {
    ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_EVENTS), 0);
    const Game game;
    const TemporaryFolder folder;
    LinkMailbox mailbox(folder.path());
    std::vector<std::string> links;
    for (char digit = '0'; digit <= '9'; ++digit)
        links.push_back("tollmark://screen.event/" + std::string(1000, digit));
    std::vector<std::future<bool>> programs;  // each waits a few seconds for its link to be read
    for (const std::string& link : links)
        programs.push_back(std::async(std::launch::async, [&] { return LinkMailbox::put(folder.path(), link); }));
    for (std::future<bool>& hasPut : programs) ASSERT_TRUE(hasPut.get());
    mailbox.read();
    EXPECT_EQ(raises(), 1);
    mailbox.read();
    EXPECT_EQ(raises(), 0) << "nothing new has come";
    {
        const auto watch = mailbox.watch();  // used while the window is minimised
        programs.push_back(std::async(std::launch::async, LinkMailbox::put, folder.path(), ""));
        for (int i = 0; i < 300 && !SDL_HasEvent(SDL_USEREVENT); ++i) SDL_Delay(10);
    }
    EXPECT_EQ(raises(), 1) << "a minimised window comes back";
    mailbox.read();
    raises();
    const Heard<LinkOpened> heard;
    mailbox.read();
    EXPECT_EQ(raises(), 0) << "the player may be elsewhere by now";
    SDL_QuitSubSystem(SDL_INIT_EVENTS);
    std::vector<std::string> opened;
    for (const LinkOpened& each : heard.all) opened.push_back(each.link);
    std::ranges::sort(opened);
    EXPECT_EQ(opened, links);
}
