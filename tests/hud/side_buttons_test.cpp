#include <gtest/gtest.h>

#include "engine/canvas/group.h"
#include "hud/api/HudPanelIds.h"
#include "hud/hud_player.h"
#include "hud/places/ExpandableButtonTabController.h"
#include "ui/widgets/NotificationIcon.h"
#include "ui/widgets/buttons/SideButton.h"

namespace {
struct SideButtons : testing::Test {
    static constexpr PanelID hud = TollmarkPanelIds::HUD;
    Driver game{{.content = threeSideButtons()}};
    SceneObject &gift = game.find(hud, "Buttons/Gift"), &ticket = game.find(hud, "Buttons/Ticket"),
                &cake = game.find(hud, "Buttons/Cake");

    SideButtons() {  // hides the buttons of real features
        for (SceneObject* button : gift.parent()->children())
            button->setActive(button == &gift || button == &ticket || button == &cake);
        game.frame();
    }
    std::string pressable() const {
        std::string names;
        for (const SceneObject* button : {&gift, &ticket, &cake}) {
            if (game.canTap(hud, "Buttons/" + button->name)) names += button->name;
        }
        return names;
    }
};
}  // namespace

TEST_F(SideButtons, FoldDownToTheLastThatIsUnlocked) {
    EXPECT_EQ(pressable(), "GiftTicketCake");
    EXPECT_NEAR(gift.localPosition().y - cake.localPosition().y, 2 * 168, 0.1);
    const float top = gift.position().y;
    ticket.get<SideButton>()->Badge().ShowNotificationBadgeAsCTA();
    EXPECT_FALSE(game.sees(hud, "Left/Arrow/Badge"));

    game.tap(hud, "Left/Arrow");
    game.wait(0.5);
    EXPECT_EQ(pressable(), "Cake");
    EXPECT_NEAR(cake.position().y, top, 0.1);
    EXPECT_TRUE(game.sees(hud, "Left/Arrow/Badge")) << "one that is folded away wants the player";

    cake.get<ExpandableButtonListener>()->SystemUnlockingType = SystemUnlockingTypes::RewardWheel;
    gift.setActive(false);
    game.frame();
    EXPECT_EQ(pressable(), "Ticket");
    cake.setActive(false);
    EXPECT_FALSE(game.sees(hud, "Left/Arrow")) << "one button needs none";
}

TEST_F(SideButtons, ShowABadgeWhileFoldedWhicheverOfThemCalls) {
    game.tap(hud, "Left/Arrow");
    game.frame();
    EXPECT_FALSE(game.sees(hud, "Left/Arrow/Badge"));
    NotificationIcon &first = gift.get<SideButton>()->Badge(), &last = cake.get<SideButton>()->Badge();
    first.ShowNotificationBadgeAsNewItems();
    EXPECT_TRUE(game.sees(hud, "Left/Arrow/Badge"));
    first.Hide();
    EXPECT_FALSE(game.sees(hud, "Left/Arrow/Badge"));
    last.ShowNotificationBadgeAsAd();
    EXPECT_TRUE(game.sees(hud, "Left/Arrow/Badge"));
    game.picture("folded");
}

TEST_F(SideButtons, TakeTurnsWhileFoldedAndUnfoldOneAfterAnother) {
    gift.get<ExpandableButtonListener>()->SystemUnlockingType = SystemUnlockingTypes::RewardWheel;
    auto& group = *game.find(hud, "Main/Left").get<ExpandableButtonTabController>();
    game.frameSeconds = 0.25;
    group.Hide(true);
    for (const char* shown : {"Ticket", "Cake"}) {
        game.wait(31);
        EXPECT_EQ(pressable(), shown);
    }
    game.frameSeconds = 0.05;
    group.Show(false);
    game.frame();
    EXPECT_GT(gift.get<CanvasGroup>()->alpha(), 0);
    EXPECT_EQ(ticket.get<CanvasGroup>()->alpha(), 0);
    game.frameSeconds = 0.25;
    game.wait(31);
    EXPECT_EQ(pressable(), "GiftTicketCake");
}
