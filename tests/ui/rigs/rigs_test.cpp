#include <gtest/gtest.h>

#include <cmath>

#include "core/config/ConfigService.h"
#include "core/time/GameStateHold.h"
#include "engine/input/pointer.h"
#include "engine/world/model_view.h"
#include "hud/api/HudPanelIds.h"
#include "presentation/assets/DynamicMonoManager.h"
#include "support/driver.h"
#include "ui/rigs/CharacterImage.h"
#include "ui/rigs/PetWumbleRenderGroup.h"

namespace {
struct Rigs : testing::Test {
    Driver game;
    PetWumbleRewardRenderTextureController& rigs = game.service<PetWumbleRewardRenderTextureController>();

    CharacterVisualElement worker(int levelIndex) {
        return game.service<ConfigService>()
            .NeedDynamicConfig<AllCharacterVisuals>()
            .CharacterVisualElements[levelIndex];
    }
    CharacterImage& addImage(Vec2 place, float size) {
        SceneObject& element = game.find(TollmarkPanelIds::HUD).addChild("Portrait");
        Rectangle& area = Rectangle::of(element);
        area.setAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        area.setSize({size, size});
        area.setAnchoredPosition(place);
        return element.add<CharacterImage>();
    }
    static size_t modelsIn(const BorrowedRig& rig) { return rig->object().allBelow<ModelView>(false).size(); }
};
}  // namespace

TEST_F(Rigs, AreLentOneToEachAndComeBackEmpty) {
    CharacterVisualElement dressed = worker(0);
    dressed.AllAccessories =
        game.service<ConfigService>().NeedDynamicConfig<AllCharacterVisuals>().VizeDozidAccessories;
    BorrowedRig first = rigs.CreateStandardWumbleRender();
    const BorrowedRig second = rigs.CreateStandardWumbleRender();
    EXPECT_NE(&first->Texture(), &second->Texture());
    first->LoadWorkerArt(dressed);
    EXPECT_EQ(modelsIn(first), 2u);

    const PetWumbleRenderGroup* returned = first.get();
    first = {};
    first = {};
    const BorrowedRig third = rigs.CreateStandardWumbleRender(), fourth = rigs.CreateStandardWumbleRender();
    game.wait(0.2);
    EXPECT_EQ(third.get(), returned);
    EXPECT_NE(fourth.get(), returned);
    EXPECT_EQ(modelsIn(third), 0u);
    third->LoadWorkerArt(worker(0));
    EXPECT_EQ(modelsIn(third), 1u) << "the next one wears nothing of the one before";
}

TEST_F(Rigs, HideTheirCharacterUnderAnotherGameState) {
    const GameStateHold own(GameStateTypes::CardCollection);
    const BorrowedRig rig = rigs.CreateStandardWumbleRender();
    rig->LoadWorkerArt(worker(0));
    {
        const GameStateHold over(GameStateTypes::GenericWithCurrencyUI);
        game.wait(0.2);
        EXPECT_EQ(modelsIn(rig), 1u) << "what covers it is still fading in";
        game.wait(0.1);
        EXPECT_EQ(modelsIn(rig), 0u);
    }
    EXPECT_EQ(modelsIn(rig), 1u);
}

TEST_F(Rigs, SpinUnderTheFingerAndCoast) {
    CharacterImage& image = addImage({}, 900);
    image.setTakesPresses(true);
    image.Show(worker(4));
    game.frameSeconds = 1.0 / 60;
    game.frame();
    const SceneObject& table = *image.Rig()->object().child("Turntable");
    const auto angle = [&] {
        const Vec3 ahead = table.localRotation() * Vec3{0, 0, 1};
        return std::atan2(ahead.x, ahead.z) * 57.29578f;
    };
    game.swipe({200, 480}, {300, 480}, 1);
    EXPECT_NEAR(angle(), -23.9, 0.1);
    game.frame();
    EXPECT_NEAR(angle(), -33.9, 0.1);
    game.wait(7);
    const float rested = angle();
    game.wait(0.1);
    EXPECT_EQ(angle(), rested);
    EXPECT_NE(image.Rig()->GetAnimator()->state().name, NameHash("Claim"));
    game.tapScreen({270, 480});
    game.frame();
    EXPECT_EQ(image.Rig()->GetAnimator()->state().name, NameHash("Claim")) << "a tap pleases";
    image.object().destroy();
}

TEST_F(Rigs, AreHeldByAnImageOnlyWhileItIsSeen) {
    CharacterImage &large = addImage({0, 300}, 800), &small = addImage({0, -320}, 360);
    large.Show(worker(9), "RewardClaim");
    small.Show(worker(4));
    game.wait(0.3);
    game.picture("Rigs");
    const Ref<PetWumbleRenderGroup> rig = large.Rig();
    ASSERT_TRUE(rig);
    EXPECT_EQ(rig->GetAnimator()->state().name, NameHash("Claim"));
    large.object().setActive(false);
    EXPECT_FALSE(rig->CurrentWorkerVisuals());
    EXPECT_FALSE(rig->running());
    large.object().setActive(true);
    game.frame();
    EXPECT_TRUE(large.Rig()->CurrentWorkerVisuals());
    large.object().destroy();
    EXPECT_FALSE(rig->running());
}
