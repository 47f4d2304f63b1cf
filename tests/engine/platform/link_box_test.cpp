#include "engine/platform/link_box.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <future>

#include "engine/platform/events.h"
#include "engine/storage/files.h"
#include "support/heard.h"

TEST(LinkBox, KeepsEveryLinkUntilSomebodyHears) {
    const Game game;
    const TemporaryFolder folder;
    LinkBox box(folder.path());
    std::vector<std::string> links;
    for (char digit = '0'; digit <= '9'; ++digit)
        links.push_back("tollmark://screen.event/" + std::string(1000, digit));
    std::vector<std::future<bool>> programs;  // each waits for a while, in case that its link is taken
    for (const std::string& link : links)
        programs.push_back(std::async(std::launch::async, [&] { return LinkBox::put(folder.path(), link); }));
    for (std::future<bool>& hasPut : programs) ASSERT_TRUE(hasPut.get());
    box.read();
    const Heard<LinkOpened> heard;
    box.read();
    std::vector<std::string> opened;
    for (const LinkOpened& each : heard.all) opened.push_back(each.link);
    std::ranges::sort(opened);
    EXPECT_EQ(opened, links);
}
