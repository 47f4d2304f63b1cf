#include <gtest/gtest.h>

#include <set>

#include "engine/base/scope.h"
#include "engine/world/model_view.h"
#include "presentation/visuals/LevelThemeVisuals.h"
#include "presentation/visuals/PooledCharacterModel.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

TEST(LevelTheme, FindsTheLookOfEachThingAndNamesWhatItLacks) {
    Game game;
    LogRecorder log;
    ContentFolder content{{"Sweets.json", R"({"type": "LevelThemeVisuals",
        "AllLevelThemeGateVisual": [{"VisualElementId": "gate", "Type": "CheckPoint"}, {"VisualElementId": "b", "Type": "CheckPoint"}],
        "AllLevelThemeObstacleVisual": [{"VisualElementId": "a", "VisualElementIds": ["b", "c"], "Type": "Random"}],
        "AllLevelThemeMetaWumbleVisual": [{"VisualElementId": "first"}, {"VisualElementId": "second"}]})"}};
    const Asset<LevelThemeVisuals> theme("Sweets");
    EXPECT_EQ(theme->GetGateVisual(GateVariationTypes::CheckPoint), "gate");
    std::map<std::string, int> picks;
    for (int seed = 0; seed < 3000; ++seed) {
        const std::string picked = theme->GetObstacleVisual(ObstacleRewardTypes::Random, seed);
        ++picks[picked];
        ASSERT_EQ(theme->GetObstacleVisual(ObstacleRewardTypes::Random, seed), picked) << "after a restart";
    }
    for (const char* each : {"a", "b", "c"}) EXPECT_NEAR(picks[each], 1000, 150) << each;
    EXPECT_EQ(theme->GetMetaWumbleVisual(1).VisualElementId, "second");
    EXPECT_EQ(log.text(), "");

    EXPECT_EQ(theme->GetMetaWumbleVisual(5).VisualElementId, "first");
    EXPECT_TRUE(log.has("Does not have a visual element for meta wumble 5")) << log.text();
    EXPECT_EQ(theme->GetGateVisual(GateVariationTypes::EndOfLevel), "");
    EXPECT_TRUE(log.has("Could not find ObstacleVisual for EndOfLevel in Sweets")) << log.text();
    EXPECT_EQ(theme->GetPlacementHighlightVisual().PlacementHighlighVisualID, "");
    EXPECT_TRUE(log.has("Could not find MiscLevelObject Visual in Sweets")) << log.text();
}

struct Characters : testing::Test {
    Game game;
    LogRecorder log;
    Scope scope{"Level"};
    const Asset<AllCharacterVisuals> workers{"settings/presentation/AllCharacterVisuals"};
};

TEST_F(Characters, EveryLevelOfWorkersHasALookOfItsOwn) {
    const int levels = workers->GetMaxCharacterLevel();
    EXPECT_FALSE(workers->TryGetCharacterElementAtLevel(-1));
    EXPECT_FALSE(workers->TryGetCharacterElementAtLevel(levels));
    std::set<std::string> looks;
    for (int level = 0; level < levels; ++level) {
        const CharacterVisualElement& element = *workers->TryGetCharacterElementAtLevel(level);
        const PooledCharacterModel model(element, scope);
        ASSERT_TRUE(model.Visual && element.Materials()[0] && model.Animator.GetAnimator()) << level;
        const std::string look = model.Visual->GetReference<ModelView>()->vars().write();
        if (level < 9) EXPECT_TRUE(looks.insert(look).second) << "level " << level << " looks like another: " << look;
        EXPECT_TRUE(element.MergeParticle.IsSet()) << level;
    }
    EXPECT_EQ(log.text(), "");
}

TEST_F(Characters, ComeHiddenAndDressedOrNotAtAll) {
    CharacterVisualElement element = *workers->TryGetCharacterElementAtLevel(50);
    element.UseMultipleMaterials = true;
    element.CharacterMaterials = {AssetReferenceMaterial("characters/furs/Sky"),
                                  AssetReferenceMaterial("characters/furs/Mint")};
    element.CharacterMaterial = {};
    element.AllAccessories = workers->VizeDozidAccessories;
    const PooledCharacterModel model(element, scope, false);
    ASSERT_TRUE(model.Visual);
    EXPECT_FALSE(model.Visual->object().active());
    EXPECT_EQ(model.Visual->GetReference<ModelView>()->vars()["fur"].asText(), "#43d6a4");
    EXPECT_TRUE(model.Visual->object().child("Model/face/Goggles"));
    EXPECT_EQ(log.text(), "");

    element.CharacterModel = {"characters/Nobody"};
    EXPECT_FALSE(PooledCharacterModel(element, scope).Visual);
    EXPECT_TRUE(log.has("Failed to load the character model asset stored at 'characters/Nobody'")) << log.text();
}
