#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "engine/base/scope.h"
#include "engine/scene/prefab.h"
#include "level/layout/LevelLayout.h"
#include "minigames/GlobalRewardedMiniGameSettings.h"
#include "minigames/SpawnPart.h"
#include "minigames/jubbledrop/JubbleDropSettings.h"
#include "minigames/revuvoduzu/RevUvoduzuSettings.h"
#include "minigames/revuvoduzu/track/RevUvoduzuTile.h"
#include "minigames/rewarded/CardRoll.h"
#include "rewards/granting/Reward.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

TEST(Content, EveryLevelNamesAMiniGameAndEveryBoardIsComplete) {
    Game game;
    const LogRecorder log;
    const auto& global = *Asset<GlobalRewardedMiniGameSettings>("settings/minigames/GlobalRewardedMiniGameSettings");
    int levels = 0, boards = 0;
    for (const std::string& address : ContentFiles::addresses()) {
        Json file;
        ContentFiles::readJson(address, file);
        if (file["type"].asText() == "LevelLayout") {
            ++levels;
            EXPECT_TRUE(Asset<LevelLayout>(address)->MiniGameSettings) << address << " names no MiniGameSettings";
        }
        if (file["type"].asText() != "JubbleDropSettings") continue;
        ++boards;
        const JubbleDropSettings& board = *Asset<JubbleDropSettings>(address);
        for (const JDGateBaseData* gate : board.AllGates()) {
            board.AllVisuals->GetVisual(gate->LevelType(), gate->GateSize);
            if (gate->IsMysteryGate) board.AllVisuals->GetVisual(JDLevelTypes::MysteryGate, gate->GateSize);
        }
        for (const JDRewardGateData& gate : board.AllRewardGates)
            EXPECT_FALSE(gate.Rewards.empty()) << address << " has a reward gate without Rewards";
        global.GetRevUvoduzuVariant(Asset<BaseMiniGameSettings>(address));  // logs an error if there is no track
    }
    EXPECT_TRUE(levels > 0 && boards > 0);
    EXPECT_EQ(log.text(), "");
}

TEST(Content, EachQuarryEndsInAGameOfItsOwnAndEveryFifthBringsANewOne) {
    Game game;
    std::set<std::string> played;
    for (const std::string& address : ContentFiles::addresses("levels/main/")) {
        const Asset<BaseMiniGameSettings>& next = Asset<LevelLayout>(address)->MiniGameSettings;
        EXPECT_TRUE(played.insert(next.address()).second) << address << " repeats " << next.name();
        if (played.size() % 5 == 0) EXPECT_FALSE(next.name().ends_with("Mirrored")) << address;
    }
    EXPECT_FALSE(played.empty());
}

// A mirrored game swaps left and right, and changes nothing else.
TEST(Content, AMirroredGameIsTheSameFromTheOtherSide) {
    Game game;
    const JubbleDropSettings &board = *Asset<JubbleDropSettings>("minigames/boards/Board2"),
                             &mirrored = *Asset<JubbleDropSettings>("minigames/boards/Board2Mirrored");
    const auto gates = board.AllGates(), turned = mirrored.AllGates();
    ASSERT_EQ(gates.size(), turned.size());
    for (size_t i = 0; i < gates.size(); ++i) {
        EXPECT_EQ(turned[i]->Position, gates[i]->Position * Vec3(-1, 1, 1));
        EXPECT_EQ(turned[i]->MoveEndPosition.x, -gates[i]->MoveEndPosition.x);
    }
    const auto widest = [](const char* track) {
        const RevUvoduzuSettings& settings = *Asset<RevUvoduzuSettings>(track);
        return std::ranges::max(settings.GetPossiblePaths(int(settings.LevelTiles.size()) - 1).back(), {},
                                &RevUvoduzuSettings::PathNode::num);
    };
    EXPECT_EQ(widest("minigames/tracks/Track3").num, widest("minigames/tracks/Track3Mirrored").num);
    EXPECT_EQ(widest("minigames/tracks/Track3").optionName, "RightGate");
    EXPECT_EQ(widest("minigames/tracks/Track3Mirrored").optionName, "LeftGate");
}

// Playing would not find every error, because scenery is picked at random, and some obstacles are used on a single
// track. So this test spawns every piece.
TEST(Content, EveryTrackAndEveryPieceOfOneCanBeMade) {
    Game game;
    const LogRecorder log;
    Scope scope("Pieces");
    SceneObject& pieces = *new SceneObject(scope, "Pieces");
    const std::vector<std::string> tracks = ContentFiles::addresses("minigames/tracks/");
    const auto& catalogue = *Asset<RevUvoduzuGlobalSettings>("settings/minigames/RevUvoduzuGlobalSettings");
    for (const AssetReference& piece : catalogue.MiddleVisualTemplates) SpawnPart<RevUvoduzuTile>(piece, pieces);
    for (const std::string& address : tracks) {
        for (const auto& tile : Asset<RevUvoduzuSettings>(address)->LevelTiles)
            SpawnPart<RevUvoduzuTile>(tile->GetTilePrefab(catalogue), pieces);
    }
    EXPECT_FALSE(tracks.empty());
    EXPECT_EQ(log.text(), "");
}

TEST(MiniGames, MistakesInTheirPrizesAreNamed) {
    Game game;
    const LogRecorder log;
    const ContentFolder damaged({{"NoPrizes.json", R"({"type": "MinigameRewardProfile"})"},
                                 {"NoCommon.json", R"({"type": "MiniGameCardDistributionSettings"})"}});
    Asset<MinigameRewardProfile>("NoPrizes").get();
    Asset<MiniGameCardDistributionSettings>("NoCommon").get();
    EXPECT_NE(log.text().find("needs at least one of its Rewards"), std::string::npos);
    EXPECT_NE(log.text().find("needs an entry for Common"), std::string::npos);
}
