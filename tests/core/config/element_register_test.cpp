#include "core/config/GlobalElementRegister.h"

#include <gtest/gtest.h>

#include "core/config/Tag.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

static std::string tagFile(int id, const std::string& parent = "") {
    const std::string beside = parent.empty() ? "" : "./" + parent;
    return format(R"({{"type": "Tag", "Id": {}, "Parent": "{}"}})", id, beside);
}

TEST(ElementRegister, FindsWhatDesignersAuthored) {
    Game game;
    ContentFolder folder{{"GameData/Tags/Any.json", tagFile(3)},
                         {"GameData/Tags/Fire.json", tagFile(-1, "Any")},
                         {"GameData/Values.json", R"({"type": "ValueDefinition"})"},
                         {"Other/Elsewhere.json", tagFile(5)}};
    LogRecorder log;
    const GlobalElementRegister elements;
    EXPECT_EQ(log.text(), "");
    EXPECT_EQ(elements.TryGetElement<Tag>(-1), Asset<Tag>("GameData/Tags/Fire").get());
    EXPECT_EQ(elements.TryGetElement(5), nullptr);
    EXPECT_EQ(elements.TryGetElement<Component>(3), nullptr);
    EXPECT_EQ(elements.GetElementName(3), "Any");
    EXPECT_EQ(elements.GetElementName(7), "7");
    EXPECT_EQ(elements.ForRegisteredAssetsOfType<Tag>().size(), 2);
}

TEST(ElementRegister, TheLastOfTwoWithOneIdCounts) {
    Game game;
    ContentFolder folder{{"GameData/A.json", tagFile(3)}, {"GameData/B.json", tagFile(3)}};
    LogRecorder log;
    GlobalElementRegister elements;
    EXPECT_TRUE(log.has("[ElementRegister] Registering 'B' (ID: 3), has same ID as 'A'. New asset will be registered"));
    EXPECT_EQ(elements.GetElementName(3), "B");
    log.text().clear();
    elements.RegisterAsset(*Asset<Tag>("GameData/B"));
    EXPECT_EQ(log.text(), "");
}

TEST(Tag, MeansWhatItsParentsMean) {
    Game game;
    ContentFolder folder{
        {"Any.json", tagFile(1)}, {"Attack.json", tagFile(2, "Any")}, {"Fire.json", tagFile(3, "Attack")}};
    const Asset<Tag> any("Any"), fire("Fire");
    EXPECT_TRUE(fire->Is(any.get()));
    EXPECT_TRUE(fire->Is(fire.get()));
    EXPECT_FALSE(any->Is(fire.get()));
    EXPECT_FALSE(fire->Is(nullptr));
    EXPECT_TRUE(fire->Is("Attack"));
    EXPECT_FALSE(fire->Is("attack"));
    EXPECT_EQ(fire->ToString(), "Fire <- Attack <- Any");
}

TEST(Tag, ParentsNeitherRunInACircleNorTooFar) {
    Game game;
    ContentFolder folder{{"GameData/Hen.json", tagFile(101, "Egg")}, {"GameData/Egg.json", tagFile(102, "Hen")},
                         {"GameData/T00.json", tagFile(1)},          {"GameData/T01.json", tagFile(2, "T00")},
                         {"GameData/T02.json", tagFile(3, "T01")},   {"GameData/T03.json", tagFile(4, "T02")},
                         {"GameData/T04.json", tagFile(5, "T03")},   {"GameData/T05.json", tagFile(6, "T04")},
                         {"GameData/T06.json", tagFile(7, "T05")},   {"GameData/T07.json", tagFile(8, "T06")},
                         {"GameData/T08.json", tagFile(9, "T07")},   {"GameData/T09.json", tagFile(10, "T08")},
                         {"GameData/T10.json", tagFile(11, "T09")}};
    LogRecorder log;
    const GlobalElementRegister elements;
    EXPECT_EQ(log.text(),
              "[Tag] Unable to assign 'Hen' as the parent Tag, loop detected\n"
              "[Tag] Unable to assign 'T09' as maximum hierarchy depth of 10 was reached\n");
    EXPECT_TRUE(elements.TryGetElement<Tag>(10)->Is("T00"));
    EXPECT_FALSE(elements.TryGetElement<Tag>(11)->Is("T09"));
}
