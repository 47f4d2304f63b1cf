#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "level/api/ActivationMessages.h"
#include "presentation/input/InputService.h"
#include "ui/panels_game.h"

struct UnclaimedRewards : PanelsGame, Living {
    ~UnclaimedRewards() override { end(); }
};

TEST_F(UnclaimedRewards, AreNamedBeforeThePlayerLeaves) {
    playLevel();
    const struct {
        bool hasRewards, hasRace;
        const char* title;
    } cases[] = {{true, true, "Don’t forget your presents!"},
                 {true, false, "Don’t forget your presents!"},
                 {false, true, "The race isn’t over!"}};
    int left = 0;
    for (const auto& each : cases) {
        for (const char* button : {"Close", "Leave"}) {
            left = 0;
            publish(UIShowUnclaimedRewardsPopupEvent{.HasUnclaimedRewards = each.hasRewards,
                                                     .HasCoopRaceActive = each.hasRace,
                                                     .OnConfirm = callback([&left] { ++left; })});
            game.game.run(0.5);
            SceneObject& popup = *panels.GetPanel(TollmarkPanelIds::POPUP_UNCLAIMEDREWARDS)->object().child("Popup");
            EXPECT_EQ(popup.child("Title/Label")->get<Label>()->text(), each.title);
            EXPECT_EQ(popup.child("Texts/Rewards")->active(), each.hasRewards);
            EXPECT_EQ(popup.child("Texts/Race")->active(), each.hasRace);
            EXPECT_EQ(popup.child("Scene/Trophy")->active(), !each.hasRewards);
            EXPECT_EQ(*InputService::BlockTouchInputs, 1);
            popup.child(button)->get<Button>()->click();
            game.game.run(0.5);
            EXPECT_EQ(left, button == std::string("Leave"));
            EXPECT_EQ(*InputService::BlockTouchInputs, 0);
        }
    }
}
