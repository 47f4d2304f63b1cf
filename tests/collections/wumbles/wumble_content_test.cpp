// Checks the Wumbles' content for errors that would hang, throw or look broken in the game.
#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "collections/api/MetaWumbleSettings.h"
#include "collections/wumbles/GlobalMetaWumbleSettings.h"
#include "collections/wumbles/StandingPlaces.h"
#include "core/config/ValueDefinition.h"
#include "level/api/LevelLayoutSet.h"
#include "level/layout/LevelLayout.h"
#include "presentation/visuals/CharacterVisuals.h"
#include "presentation/visuals/LevelThemeVisuals.h"
#include "support/log_recorder.h"
#include "ui/settings/UIMetaWumbleSettings.h"

namespace {
bool hasFile(const std::string& address, std::initializer_list<const char*> endings = {".json"}) {
    std::string problem;
    return std::ranges::any_of(
        endings, [&](const char* ending) { return !ContentFiles::find(address, ending, problem).empty(); });
}
bool hasPicture(const std::string& address) { return hasFile(address, {".svg", ".png"}); }

struct WumbleContent : testing::Test {
    Game game;
    LogRecorder log;
    const std::vector<Asset<MetaWumbleData>>& roster =
        Asset<MetaWumbleSettings>("settings/collections/MetaWumbles")->AllMetaWumbles;
    const LevelLayoutSet& campaign = *Asset<LevelLayoutSet>("levels/MainLevels");
    void TearDown() override { EXPECT_EQ(log.text(), ""); }
};
}  // namespace

TEST_F(WumbleContent, EachWumbleIsComplete) {
    std::set<int> names, unlockLevels;
    for (const Asset<MetaWumbleData>& wumble : roster) {
        SCOPED_TRACE(wumble.name());
        EXPECT_TRUE(wumble->Id.IsValid() && wumble->AmountToActivate > 0);
        EXPECT_TRUE(names.insert(wumble->DisplayName.locId).second) << "the odds of chests go by names";
        EXPECT_TRUE(wumble->IsManualUnlocked || unlockLevels.insert(wumble->UnlockLevel).second)
            << "another Wumble has the same UnlockLevel, and only one of them would be announced";
        EXPECT_GE(wumble->MetaWumbleValuesDefinitions->MaxLevel(), wumble->MaxLevel - 1);
        EXPECT_TRUE(wumble->RarityType == MetaWumbleRarityTypes::Rare || wumble->FoundInEvents ||
                    wumble->ManualUnlockMessage);
        EXPECT_TRUE(hasFile(wumble->CharacterVisualElement().CharacterModel.Address) &&
                    hasFile(wumble->WumblePedestalAddress));
        const auto& look = Asset<UIMetaWumbleSettings>("settings/ui/MetaWumbles")->GetRarityGroup(wumble->RarityType);
        std::vector pictures{
            wumble->IconAddress, wumble->ObstacleImageAddress, wumble->MainBackgroundAddress, look.RarityBGSpriteId,
            look.IconSpriteId,   look.GradientBackgroundImage, look.SpeedLinesImage};
        for (const UpgradeJubbleImages& treat : look.AllUpgradeJubbleImages)
            pictures.push_back(treat.UpgradeJubbleImage);
        for (const std::string& picture : pictures) EXPECT_TRUE(hasPicture(picture)) << picture;
        EXPECT_FALSE(wumble->Abilities.empty());
        for (const UnlockableAbility& slot : wumble->Abilities)
            EXPECT_TRUE(slot.Ability && (slot.AbilityPreviewURL.empty() || hasFile(slot.AbilityPreviewURL)));
    }
    EXPECT_GE(campaign.VisualLayout->AllLevelThemeMetaWumbleVisual.size(), roster.size());
}

// Levels refer to a Wumble by its index, and players' saves by its ID, so neither may change.
TEST_F(WumbleContent, EachWumbleKeepsItsPlace) {
    for (size_t place = 0; place < roster.size(); ++place) {
        EXPECT_EQ(roster[place]->Id, ElementId(1501 + int(place))) << roster[place].name();
        Json entries;
        ASSERT_TRUE(ContentFiles::readJson(format("wumbles/{}/Entries", roster[place].name()), entries));
        EXPECT_EQ(entries["Number"].asInteger(), int64_t(place)) << roster[place].name();
    }
}

TEST_F(WumbleContent, ClipsSendWhatOthersWaitFor) {
    const struct {
        const char *file, *clipOrState, *signal;
    } cases[] = {{"Wumble", "Cast", "CastResolve"},
                 {"Wumble", "Cast", "CastComplete"},
                 {"Wumble", "Dive", "CastComplete"},
                 {"Wumble", "Breathe", "CastResolve"},
                 {"Wumble", "Breathe", "CastComplete"},
                 {"WumbleTreat", "Jubble Appear", "OnJubbleHit"},
                 {"WumbleTreat", "Jubble Hit", "OnJubbleHit"},
                 {"WumbleTreat", "Jubble Open", "UpdateWumbleValues"}};
    for (const auto& [file, name, signal] : cases) {
        Json machine;
        ASSERT_TRUE(ContentFiles::readJson(format("animators/{}", file), machine));
        const Json& state = machine["layers"][size_t(0)]["states"][name];
        const std::string sent = state.write() + machine["clips"][state["clip"].asText()].write();
        EXPECT_NE(sent.find(signal), std::string::npos) << name << " lacks " << signal;
    }
}

TEST_F(WumbleContent, LevelsHaveTheirChestsAndBells) {
    for (int number = 4; number <= campaign.TotalLevels(); ++number) {
        const LevelLayout& level = *campaign.levels[number - 1];
        SCOPED_TRACE(level.Id());
        const auto chests = [&](ObstacleRewardTypes type) {
            return size_t(std::ranges::count(level.Obstacles, type, &ObstacleGridObject::ObstacleRewardType));
        };
        EXPECT_EQ(chests(ObstacleRewardTypes::ChestMagicSmall), level.Gates.size());
        EXPECT_EQ(chests(ObstacleRewardTypes::ChestMagicLarge), 1u);
        EXPECT_EQ(level.MetaObstacles.size(), number >= 5 ? 2u : 0u);
        for (const MetaObstacleGridObject& bell : level.MetaObstacles) {
            ASSERT_LT(size_t(bell.MetaObstacleIndex), roster.size());
            const MetaWumbleData& wumble = *roster[bell.MetaObstacleIndex];
            EXPECT_TRUE(wumble.UnlockLevel < number && !wumble.IsManualUnlocked && bell.LevelIndex < wumble.MaxLevel);
        }
        for (const GridObject& building : level.IncomeGenerators)
            EXPECT_TRUE(IsMarkerOccupied(level, {building.IdPos.x, building.IdPos.z - 1})) << "under its buttons";
    }
}

TEST_F(WumbleContent, NewPlayersGetNoBackFillAndTheLastRowServesAllBeyond) {
    const auto& table = *Asset<MetaWumbleBackFillingData>("settings/collections/MetaWumbleBackFill");
    EXPECT_TRUE(table.GiftAt(0).Currency == 0 && table.GiftAt(0).Rewards.empty());
    EXPECT_EQ(table.GiftAt(500).Currency, table.AllMetaWumbleBackFillData.back().Currency);
    for (const MetaWumbleBackFillData& gift : table.AllMetaWumbleBackFillData)
        EXPECT_LE(gift.Rewards.size(), roster.size());
}
