#include <gtest/gtest.h>

#include <map>

#include "engine/base/game.h"
#include "engine/data/content.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

namespace {
struct AssetRecipe : AssetObject {
    int minutes = 0, heat = 0;
    std::map<std::string, int> grams;
    std::vector<std::string> steps;
};
}  // namespace
CONTENT(AssetRecipe, minutes, heat, grams, steps)

TEST(Assets, TakeWhatTheyLeaveOutFromTheOneTheyAreLike) {
    Game game;
    LogRecorder log;
    const ContentFolder content{
        {"Plain.json", R"({"type": "AssetRecipe", "minutes": 30, "heat": 180, "grams": {"flour": 300, "sugar": 100},
                           "steps": ["stir", "bake"]})"},
        {"Sweet.json",
         R"({"type": "AssetRecipe", "like": "Plain", "heat": 160, "grams": {"sugar": 250}, "steps": ["melt"]})"},
        {"Sweeter.json", R"({"type": "AssetRecipe", "like": "Sweet", "minutes": 20})"},
        {"Lost.json", R"({"type": "AssetRecipe", "like": "Nowhere"})"},
        {"Hen.json", R"({"type": "AssetRecipe", "like": "Egg"})"},
        {"Egg.json", R"({"type": "AssetRecipe", "like": "Hen"})"}};
    const AssetRecipe& sweet = *Asset<AssetRecipe>("Sweet");
    EXPECT_EQ(sweet.minutes, 30);
    EXPECT_EQ(sweet.heat, 160);
    EXPECT_EQ(sweet.grams, (std::map<std::string, int>{{"flour", 300}, {"sugar", 250}}));
    EXPECT_EQ(sweet.steps, std::vector<std::string>{"melt"}) << "a list is taken whole";
    const AssetRecipe& sweeter = *Asset<AssetRecipe>("Sweeter");
    EXPECT_EQ(sweeter.minutes, 20);
    EXPECT_EQ(sweeter.heat, 160);
    EXPECT_EQ(sweeter.grams, sweet.grams);
    EXPECT_EQ(log.text(), "");

    EXPECT_FALSE(Asset<AssetRecipe>("Lost").get());
    EXPECT_TRUE(log.has("Nowhere")) << log.text();
    EXPECT_FALSE(Asset<AssetRecipe>("Hen").get());
    EXPECT_TRUE(log.has("like itself")) << log.text();
}

TEST(Assets, AnAddressMeansOneFile) {
    Game game;
    LogRecorder log;
    const ContentFolder content{{"honey/Land.json", R"({"type": "AssetRecipe", "heat": 1, "like": "./Plain"})"},
                                {"honey/Plain.json", R"({"type": "AssetRecipe", "minutes": 3})"},
                                {"mint/Land.json", R"({"type": "AssetRecipe", "heat": 2, "like": "./Plain"})"},
                                {"mint/Plain.json", R"({"type": "AssetRecipe", "minutes": 4})"},
                                {"widgets/Note.json", R"({"type": "AssetRecipe", "heat": 5})"}};
    EXPECT_EQ(Asset<AssetRecipe>("honey/Land")->minutes, 3);
    EXPECT_EQ(Asset<AssetRecipe>("mint/Land")->minutes, 4);
    EXPECT_EQ(Asset<AssetRecipe>("Note")->heat, 5);
    EXPECT_EQ(log.text(), "");
    EXPECT_FALSE(Asset<AssetRecipe>("Land"));
    EXPECT_TRUE(log.has("there is no file 'Land.json'; did you mean 'honey/Land' or 'mint/Land'?")) << log.text();
}

TEST(Assets, OneFileMayHoldSeveralAndAddToListsElsewhere) {
    Game game;
    LogRecorder log;
    const ContentFolder content{
        {"cakes/Tart/Parts.json", R"({"Entries": {"Number": 2, "Steps": ["glaze", "./Tart"]},
                                      "Tart": {"type": "AssetRecipe", "like": "./Dough", "heat": 9},
                                      "Dough": {"type": "AssetRecipe", "minutes": 7}})"},
        {"cakes/Bun/Parts.json", R"({"Entries": {"Number": 1, "Steps": "ice"}})"},
        {"All.json", R"({"type": "AssetRecipe", "steps": ["bake", {"from": "cakes/*/Entries", "take": "Steps"}]})"},
        {"Worse/Parts.json", "{\"Broken\": {\"type\": \"AssetRecipe\",\n\"heatt\": 9}}"}};
    EXPECT_EQ(Asset<AssetRecipe>("cakes/Tart/Tart")->minutes, 7);
    EXPECT_EQ(Asset<AssetRecipe>("All")->steps, (std::vector<std::string>{"bake", "ice", "glaze", "cakes/Tart/Tart"}));
    EXPECT_EQ(log.text(), "");
    EXPECT_TRUE(Asset<AssetRecipe>("Worse/Broken"));
    EXPECT_TRUE(log.has("AssetRecipe has no field 'heatt'") && log.has("Worse/Parts.json:2")) << log.text();
}

TEST(Assets, NoPartIsIgnoredWithoutAWord) {
    Game game;
    LogRecorder log;
    const ContentFolder content{
        {"cakes/Tart/Tart.json", R"({"type": "AssetRecipe", "heat": 1})"},
        {"cakes/Tart/Parts.json", "{\n\"Tart\": {\"type\": \"AssetRecipe\", \"heat\": 2}}"},
        {"cakes/Bun/Parts.json", R"({"Entries": {"Number": 3, "Steps": "ice"}})"},
        {"cakes/Pie/Parts.json", "{\"Entries\":\n{\"Number\": 3, \"Steps\": \"crimp\"}}"},
        {"Two/Parts.json",
         R"({"All": {"type": "AssetRecipe", "steps": [{"from": "cakes/*/Entries", "take": "Steps"}]}})"},
        {"rings/One/Parts.json", R"({"Entries": {"Steps": [{"from": "rings/*/Entries", "take": "Steps"}]}})"},
        {"Ring.json", R"({"type": "AssetRecipe", "steps": [{"from": "rings/*/Entries", "take": "Steps"}]})"}};
    EXPECT_EQ(Asset<AssetRecipe>("cakes/Tart/Tart")->heat, 1);
    EXPECT_TRUE(log.has("cakes/Tart/Parts.json:2: there is a file cakes/Tart/Tart.json too, which counts"))
        << log.text();
    EXPECT_EQ(Asset<AssetRecipe>("Two/All")->steps, std::vector<std::string>{"ice"});
    EXPECT_TRUE(log.has("cakes/Bun/Parts.json:1 and cakes/Pie/Parts.json:2 both have the Number 3")) << log.text();
    EXPECT_TRUE(Asset<AssetRecipe>("Ring")->steps.empty());
    EXPECT_TRUE(log.has("rings/One/Parts.json:1: it takes from itself")) << log.text();
}

TEST(Assets, APartIsFoundAgainWhenADownloadedFileNoLongerHidesIt) {
    Game game;
    const ContentFolder content{{"cakes/Parts.json", R"({"Pie": {"heat": 1}})"}, {"other/Pie.json", R"({"heat": 2})"}};
    const auto heat = [] {
        Json pie;
        return ContentFiles::readJson("cakes/Pie", pie) ? pie["heat"].asInteger() : 0;
    };
    ContentFiles::addDownloaded("cakes/Pie.json", ContentFiles::folder() + "/other/Pie.json");
    EXPECT_EQ(heat(), 2);
    ContentFiles::removeDownloaded("cakes/Pie.json");
    EXPECT_EQ(heat(), 1);
    ContentFiles::addDownloaded("cakes/Parts.json", ContentFiles::folder() + "/cakes/Parts.json");
    EXPECT_EQ(heat(), 1);
}
