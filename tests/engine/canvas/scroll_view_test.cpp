#include "engine/canvas/scroll_view.h"

#include "canvas_fixture.h"
#include "engine/canvas/button.h"
#include "engine/canvas/touch.h"

struct ScrollTest : CanvasTest {
    struct View : ScrollView {
        using ScrollView::_content;
        using ScrollView::_horizontal;
        using ScrollView::_vertical;
    };
    // The viewport covers 400 x 600 units, or 200 x 300 pixels, in the middle of the screen.
    Rectangle& viewport = element(*root, "View", {0, 0}, {400, 600});
    Rectangle& list = element(viewport.object(), "List", {0, 0}, {400, 1600});
    View& view = viewport.object().add<View>();
    static constexpr Vec2 middle{270, 480};
    struct Listener : LivingObject {
        ~Listener() override { end(); }
        using LivingObject::on;
    } listener;

    ScrollTest() {
        viewport.object().add<Image>();
        view._content = &list;
        view.setVerticalPosition(1);
        game.frame(0.02);
    }
    // Returns how far the list is scrolled, in canvas units.
    float scrolled() { return list.anchoredPosition().y + 500; }
    void flick(float pixels) {
        press(middle);
        for (int i = 1; i <= 5; ++i) moveTo(middle + Vec2{0, pixels * i / 5});
        release();
    }
};

TEST_F(ScrollTest, FollowsTheFingerAndRollsOn) {
    press(middle);
    moveTo(middle + Vec2{0, 20});  // far enough to start a drag
    moveTo(middle + Vec2{0, 120});
    EXPECT_NEAR(scrolled(), 200, 0.01);
    for (int i = 0; i < 50; ++i) game.frame(0.02);
    release();
    game.run(1);
    EXPECT_NEAR(scrolled(), 200, 1) << "it was held before it was let go";

    flick(50);
    const float atOnce = scrolled();
    EXPECT_GT(view.velocity().y, 500);
    game.run(0.3);
    EXPECT_GT(scrolled(), atOnce + 50);
    press(middle);
    const float caught = scrolled();
    release();
    game.run(1);
    EXPECT_NEAR(scrolled(), caught, 0.01);

    view.setVelocity({0, 5000});
    game.run(10);
    EXPECT_NEAR(scrolled(), 1000, 0.01) << "the end";
    EXPECT_EQ(view.velocity(), Vec2());
    EXPECT_EQ(view.normalizedPosition().y, 0);
}

TEST_F(ScrollTest, ADragBeginsAsSoonInAWideWindow) {
    Screen::current().resize({2240, 960});
    game.frame(0.02);
    const Vec2 centre{1120, 480};
    press(centre);
    moveTo(centre + Vec2{0, 12});
    moveTo(centre + Vec2{0, 24});
    EXPECT_GT(scrolled(), 10);
    release();
}

TEST_F(ScrollTest, CentresAPartAsFarAsTheEndsAllow) {
    const std::pair<float, float> cases[] = {{300, 200}, {0, 500}, {750, 0}, {-750, 1000}};
    for (const auto& [place, distance] : cases) {
        view.centreOn(element(list.object(), "Row", {0, place}, {400, 100}));
        EXPECT_NEAR(scrolled(), distance, 0.01) << place;
    }
}

TEST_F(ScrollTest, ComesBackFromBeyondItsEnds) {
    press(middle);
    moveTo(middle - Vec2{0, 10});
    moveTo(middle - Vec2{0, 110});
    EXPECT_LT(scrolled(), -50);
    EXPECT_GT(scrolled(), -200) << "it follows less and less";
    release();
    press(middle);
    EXPECT_LT(scrolled(), -20) << "a touch does not make it jump back";
    release();
    float lowest = 0, highest = -1000;
    for (int i = 0; i < 100; ++i) {
        game.frame(0.02);
        lowest = std::min(lowest, scrolled());
        highest = std::max(highest, scrolled());
    }
    EXPECT_NEAR(scrolled(), 0, 0.01);
    EXPECT_LT(highest, 1) << "without swinging";

    list.setHeight(500);  // shorter than the viewport, so the list is aligned to the top and cannot scroll
    game.frame(0.02);
    EXPECT_NEAR(list.anchoredPosition().y, 50, 0.01);
    EXPECT_FALSE(view.takesDrag({0, 1}));
}

TEST_F(ScrollTest, PositionsAndChanges) {
    int changes = 0;
    listener.on(view.onScrolled, [&changes] { ++changes; });
    view.setVerticalPosition(0.25f);
    EXPECT_NEAR(scrolled(), 750, 0.01);
    for (int i = 0; i < 5; ++i) game.frame(0.02);
    EXPECT_EQ(changes, 1);
    EXPECT_NEAR(view.normalizedPosition().y, 0.25f, 1e-5);

    Pointer::current().move(middle);
    Pointer::current().turnWheel(-1);
    game.frame(0.02);
    EXPECT_NEAR(scrolled(), 870, 0.01);
    Pointer::current().turnWheel(-5);
    game.frame(0.02);
    EXPECT_NEAR(scrolled(), 1000, 0.01);
}

TEST_F(ScrollTest, ADragOnAButtonScrollsAndAnInnerViewKeepsItsDirection) {
    // A row inside the vertical list scrolls horizontally, and has a button in it.
    Rectangle& row = element(list.object(), "Row", {0, 500}, {400, 200});
    Rectangle& shelf = element(row.object(), "Shelf", {200, 0}, {800, 200});
    Button& button = element(shelf.object(), "Button", {-200, 0}, {300, 150}).object().add<Button>();
    button.object().add<Image>();
    View& inner = row.object().add<View>();
    inner._content = &shelf;
    inner._horizontal = true;
    inner._vertical = false;
    game.frame(0.02);

    int clicks = 0;
    listener.on(button.onClick, [&clicks] { ++clicks; });
    const Vec2 at = button.object().rectangle()->toScreen({0, 0});
    tap(at);
    EXPECT_EQ(clicks, 1);

    press(at);
    moveTo(at + Vec2{0, 10});
    EXPECT_FALSE(button.pressed());
    moveTo(at + Vec2{0, 30});
    moveTo(at);
    release();
    EXPECT_EQ(clicks, 1);
    game.run(1);
    press(at);
    moveTo(at - Vec2{10, 0});
    moveTo(at - Vec2{60, 0});
    EXPECT_NEAR(shelf.anchoredPosition().x, 100, 0.01);
    EXPECT_NEAR(scrolled(), 0, 1);
    release();
    EXPECT_EQ(clicks, 1);
}

TEST_F(ScrollTest, ATouchThatStopsARollingListPressesNothingInIt) {
    Button& button = element(list.object(), "Button", {0, 0}, {400, 1600}).object().add<Button>();
    button.object().add<Image>();
    int clicks = 0;
    listener.on(button.onClick, [&clicks] { ++clicks; });
    game.frame(0.02);
    flick(50);
    game.run(0.1);
    press(middle);
    EXPECT_FALSE(button.pressed());
    release();
    EXPECT_EQ(clicks, 0);
    tap(middle);
    EXPECT_EQ(clicks, 1) << "it rests";

    flick(50);
    game.run(0.1);
    const float before = scrolled();
    press(middle);
    moveTo(middle + Vec2{0, 10});
    moveTo(middle + Vec2{0, 60});
    EXPECT_NEAR(scrolled(), before + 100, 0.01) << "what was caught can be dragged on";
    release();
    EXPECT_EQ(clicks, 1);

    game.run(3);
    tap(middle);
    EXPECT_EQ(clicks, 2) << "it has all but come to rest by itself";
}
