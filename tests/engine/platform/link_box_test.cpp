#include "engine/platform/link_box.h"

#include <gtest/gtest.h>

#include "engine/platform/events.h"
#include "engine/storage/files.h"
#include "support/heard.h"

TEST(LinkBox, KeepsEveryLinkUntilSomebodyHears) {
    const Game game;
    const TemporaryFolder folder;
    LinkBox box(folder.path());
    std::vector<std::string> links;
    for (int i = 0; i < 150; ++i) {
        links.push_back("tollmark://screen.event/number." + std::to_string(i));
        ASSERT_TRUE(LinkBox::put(folder.path(), links.back()));
    }
    box.read();
    const Heard<LinkOpened> heard;
    box.read();
    std::vector<std::string> opened;
    for (const LinkOpened& each : heard.all) opened.push_back(each.link);
    EXPECT_EQ(opened, links);
}
