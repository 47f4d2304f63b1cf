#include "presentation/input/InputService.h"

#include "engine/base/error.h"
#include "engine/canvas/button.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/group.h"
#include "engine/canvas/image.h"
#include "engine/canvas/screen.h"
#include "engine/input/touch_script.h"
#include "engine/physics/collider.h"
#include "presentation/input/ITouchable.h"
#include "presentation/input/UIInputBlocker.h"
#include "presentation/quarry_fixture.h"

using Kind = WorldSpaceTouchableTypes;

struct TouchableCell : Collider {
    TouchableCell() {
        _size = {0.9f, 0.5f, 0.9f};
        fromJson(_layers, Json("Touchable"), {"test"});
    }
};

// An object that records its touches in a shared diary. For an object named "a", "a+" means touch down, "a-" touch up,
// and "a." dragged.
struct Toy : Component {
    std::string* diary = nullptr;
    Kind kind = Kind::Obstacles;
    bool canBeTouched = true;
    Ray lastRay;

protected:
    void note(const Ray& ray, char what) {
        *diary += object().name + what;
        lastRay = ray;
    }
};
template <class Interface>
struct TouchedToy : Toy, Interface {
    Kind TouchableType() const override { return kind; }
    bool CanBeTouchedByPlayer() const override { return canBeTouched; }
    void OnTouchDown(const Ray& ray) override { note(ray, '+'); }
    void OnTouchUp(const Ray& ray) override { note(ray, '-'); }
};
using Obstacle = TouchedToy<ITouchable>;
using Box = TouchedToy<ISwipeable>;
struct Worker : TouchedToy<IDraggable> {
    void OnDragUpdate(const Ray& ray) override { note(ray, '.'); }
};

struct InputTest : QuarryTest {
    std::string diary;
    std::vector<float> scrolls;
    struct Hearer : LivingObject {
        explicit Hearer(std::vector<float>& scrolls) {
            on(*InputService::OnVerticalScrollInput, [&scrolls](float value) { scrolls.push_back(value); });
        }
        ~Hearer() override { end(); }
    } hearer{scrolls};

    template <class T>
    T& put(std::string name, int column, int row, Kind kind = Kind::Obstacles) {
        auto& object = *new SceneObject(scope, name);
        object.setPosition({float(column), 0, float(row)});
        object.add<TouchableCell>();
        T& toy = object.add<T>();
        toy.diary = &diary;
        toy.kind = kind;
        return toy;
    }
    // Covers the whole level with a UI element, and returns that element.
    SceneObject& coverWithElement() {
        auto& canvas = *new SceneObject(scope, "Canvas");
        canvas.add<Canvas>();
        SceneObject& element = canvas.addChild("Element");
        element.add<Image>();
        Rectangle::of(element).setSize({1080, 1920});
        canvas.get<Canvas>()->layOut();
        return element;
    }
    std::string heard() { return std::exchange(diary, ""); }
};

TEST_F(InputTest, AFingerTouchesAndDrags) {
    put<Obstacle>("rock", 1, 2);
    Worker& worker = put<Worker>("worker", 5, 2, Kind::Worker);
    press(at(1, 2));
    EXPECT_FALSE(InputService::CanTap()) << "it is held";
    move(at(1.4f, 2), 3);
    release();
    EXPECT_EQ(heard(), "rock+rock-") << "a trembling finger taps";
    EXPECT_TRUE(scrolls.empty());

    press(at(5, 2));
    wait(2);
    move(at(3, 4));
    EXPECT_EQ(heard(), "worker+worker.");
    finger.move(at(2, 4));
    release();
    EXPECT_EQ(heard(), "worker.worker-");
    EXPECT_NEAR(worker.lastRay.origin.x, 2, 0.01f) << "where the finger was lifted";
    EXPECT_TRUE(InputService::CanTap());
    EXPECT_TRUE(scrolls.empty());

    finger.press(at(1, 2));
    finger.release();
    wait(1);
    EXPECT_EQ(heard(), "rock+rock-") << "a tap within one frame";
}

TEST_F(InputTest, WhatItHoldsStaysUnderItWhileTheCameraComesDown) {
    put<Worker>("worker", 3, 6, Kind::Worker);
    publish(PanCameraBackEvent{.FromRow = 14, .Seconds = 2});
    wait(60);
    press(at(3, 6));
    const Vec2 held = at(3, 6);
    wait(20);
    EXPECT_EQ(heard().substr(0, 7), "worker+");
    EXPECT_NEAR(at(3, 6).y, held.y, 0.1f);
    release();
    press(at(0, 0));  // there is nothing to drag here
    wait(90);
    EXPECT_GT(at(3, 6).y, held.y + 100) << "then it goes on";
    release();
    wait(2);
    EXPECT_TRUE(scrolls.empty()) << "the camera has moved, not the finger";
}

TEST_F(InputTest, TheWheelCarriesWhoIsHeldAndLetsGoOfNothingElse) {
    put<Obstacle>("rock", 1, 3);
    put<Worker>("worker", 5, 3, Kind::Worker);
    const struct {
        int column;
        const char* told;
    } cases[] = {{1, "rock+rock-"}, {3, ""}, {5, "worker+worker.worker-"}};
    for (const auto& [column, told] : cases) {
        press(at(float(column), 3));
        const float before = ground(finger.position()).z;
        finger.turnWheel(2);
        wait(3);
        EXPECT_GT(ground(finger.position()).z, before);
        EXPECT_EQ(InputService::CanTap(), column == 3) << "no finger scrolls";
        release();
        EXPECT_EQ(heard(), told);
        const float after = ground(finger.position()).z;
        wait(5);
        EXPECT_GT(ground(finger.position()).z, after) << "it rolls on";
        startLevel(40);
    }
}

TEST_F(InputTest, ATapIsWhatAHandTakesForOneInEachWindow) {
    const struct {
        Vec2 window;
        float stray;  // pixels
        bool isTap;
    } cases[] = {{{400, 711}, 6, true},    {{400, 711}, 9, false},    {{540, 960}, 8, true},
                 {{1920, 1080}, 12, true}, {{1920, 1080}, 18, false}, {{1080, 1920}, 16, true}};
    put<Worker>("worker", 3, 5, Kind::Worker);
    const auto hasDragged = [&] { return heard().find("worker.") != std::string::npos; };
    for (const auto& c : cases) {
        SCOPED_TRACE(format("{} pixels in a window of {} x {}", c.stray, c.window.x, c.window.y));
        Screen::current().resize(c.window);
        wait(1);
        // The worker's cap, the worker's side, and empty ground.
        for (const Vec3 place : {Vec3{3, 0.4f, 5}, Vec3{3.3f, 0, 5}, Vec3{3, 0, 8}}) {
            scrolls.clear();
            press(view.toScreen(place));
            move(finger.position() + Vec2{0, c.stray}, 2);
            wait(2);
            EXPECT_EQ(hasDragged(), !c.isTap && place.z == 5);
            EXPECT_EQ(scrolls.empty(), c.isTap || place.z == 5);
            move(finger.position() - Vec2{0, c.stray});
            release();
            EXPECT_EQ(hasDragged(), !c.isTap && place.z == 5) << "who comes back has dragged all the same";
            wait(300);
        }
    }
}

TEST_F(InputTest, AFingerThatMovesOnFromWhatItCannotDragScrolls) {
    put<Obstacle>("rock", 1, 2);
    put<Worker>("worker", 1, 5, Kind::Worker);
    for (const int framesOnTheWay : {3, 0}) {  // 0: the finger moves and is lifted within one frame
        scrolls.clear();
        press(at(1, 2));
        if (framesOnTheWay)
            move(at(1, 5), framesOnTheWay);
        else
            finger.move(at(1, 5));
        release();
        wait(1);
        EXPECT_EQ(heard(), "rock+") << "neither a tap, nor a touch of who stands there";
        EXPECT_FALSE(scrolls.empty());
        wait(300);
    }
}

TEST_F(InputTest, ASwipeEntersAndLeavesBoxes) {
    for (int column = 1; column <= 4; ++column) put<Box>(std::string(1, char('a' + column - 1)), column, 3);
    put<Obstacle>("rock", 5, 3);
    press(at(0, 3));
    move(at(6, 3));  // crosses all boxes within one frame
    EXPECT_EQ(heard(), "a+a-b+b-c+c-d+d-");
    release();
    EXPECT_EQ(heard(), "");

    auto& first = put<Box>("first", 1, 6);
    put<Box>("second", 2, 6);
    InputService::PriorityTouchable = &first;
    press(at(1, 6));
    move(at(2, 6));
    EXPECT_EQ(heard(), "first+first-") << "only what has priority can be touched";
    release();
    InputService::PriorityTouchable = nullptr;
}

TEST_F(InputTest, MasksAndThingsThemselvesSayWhatCanBeTouched) {
    auto& rock = put<Obstacle>("rock", 1, 2);
    put<Worker>("worker", 5, 2, Kind::Worker);
    put<Obstacle>("rival", 3, 2, Kind::None);
    const auto tapAll = [&] {
        for (int column : {1, 3, 5}) {
            press(at(float(column), 2));
            release();
        }
        return heard();
    };
    EXPECT_EQ(tapAll(), "rock+rock-worker+worker-");
    InputService::PushTouchableType(Kind::Worker);
    InputService::PushTouchableType(Kind::Worker | Kind::Bomb);
    EXPECT_EQ(InputService::AllowedTouchableTypes(), Kind::Worker);
    EXPECT_EQ(tapAll(), "worker+worker-");
    EXPECT_FALSE(InputService::CanTap());
    EXPECT_TRUE(InputService::CanTap(false, false, Kind::Worker));
    InputService::PopTouchableStack();
    InputService::PopTouchableStack();
    EXPECT_THROW(InputService::PopTouchableStack(), Error);
    EXPECT_EQ(InputService::AllowedTouchableTypes(), Kind::All);
    rock.canBeTouched = false;
    EXPECT_EQ(tapAll(), "worker+worker-");
}

TEST_F(InputTest, WhatALessonAsksForIsNotHiddenByWhoStandsBeforeIt) {
    put<Worker>("worker", 1, 2, Kind::Worker);
    auto& chest = put<Obstacle>("chest", 1, 3);
    const Vec2 hat = at(1, 2.6f);
    press(hat);
    release();
    EXPECT_EQ(heard(), "worker+worker-");
    InputService::PriorityTouchable = &chest;
    press(hat);
    release();
    EXPECT_EQ(heard(), "chest+chest-");
    InputService::PriorityTouchable = nullptr;
    InputService::PushTouchableType(Kind::Obstacles);
    press(hat);
    release();
    EXPECT_EQ(heard(), "chest+chest-") << "all of its kind may be touched";
    InputService::PopTouchableStack();
}

TEST_F(InputTest, ButtonsAskWhoHoldsThemBack) {
    auto touches = InputService::GetInputBlockerHolder();
    EXPECT_FALSE(InputService::CanTap());
    EXPECT_TRUE(InputService::CanTap(true));
    {
        const TempBlockInput both;
        EXPECT_FALSE(InputService::CanTap(true));
        EXPECT_TRUE(InputService::CanTap(true, true, Kind::CurrencyShortcuts));
        touches = InputService::GetInputBlockerHolder();
        EXPECT_EQ(*InputService::BlockTouchInputs, 2);
    }
    EXPECT_EQ(*InputService::BlockTouchInputs, 1);
    InputService::EndAllBlocks();  // as at the start of a new level
    ++*InputService::BlockTouchInputs;
    touches = {};
    EXPECT_EQ(*InputService::BlockTouchInputs, 1) << "what was held before does not count any more";
    --*InputService::BlockTouchInputs;
    --*InputService::BlockTouchInputs;
    EXPECT_TRUE(InputService::CanTap());
}

TEST_F(InputTest, AReleaseDuringABlockIsDeliveredOnce) {
    put<Worker>("worker", 1, 2, Kind::Worker);
    press(at(1, 2));
    heard();
    ++*InputService::BlockTouchInputs;
    wait(3);
    EXPECT_EQ(heard(), "") << "the finger is still there";
    release();
    wait(3);
    EXPECT_EQ(heard(), "worker-");
    EXPECT_TRUE(InputService::CanTap(true));
    press(at(1, 2));
    release();
    --*InputService::BlockTouchInputs;
    wait(3);
    EXPECT_EQ(heard(), "") << "nothing begins during a block";

    press(at(3, 2));
    move(at(3, 4), 3);
    EXPECT_FALSE(InputService::CanTap());
    ++*InputService::BlockTouchInputs;
    release();
    wait(1);
    EXPECT_TRUE(InputService::CanTap(true));
    press(at(3, 8));
    publish(MoveCameraToPosEvent{.Pos = {3, 20}});
    wait(70);
    scrolls.clear();
    --*InputService::BlockTouchInputs;
    wait(5);
    EXPECT_TRUE(scrolls.empty()) << "the camera has moved, not the finger";
}

TEST_F(InputTest, TellsHowFarTheFingerPullsAndThenRollsOn) {
    camera.CameraStartScrollDist = 1000;  // disables scrolling, so that the level does not follow the finger
    startLevel(40);
    const struct {
        float distance, held, after;
    } cases[] = {{0.1f, 0, 0}, {3, 3, 3}, {-3, -3, -3}, {7, 7, 5}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.distance);
        scrolls.clear();
        press(at(3, 5));
        move(at(3, 5 + c.distance));
        wait(1);
        if (c.held == 0) {
            EXPECT_TRUE(scrolls.empty());
        } else {
            ASSERT_EQ(scrolls.size(), 2u);
            EXPECT_NEAR(scrolls[0], c.held, 0.01f);
            EXPECT_NEAR(scrolls[1], c.held, 0.01f) << "the way from the beginning, not from the last frame";
        }
        EXPECT_EQ(InputService::CanTap(), c.held == 0);
        scrolls.clear();
        release();
        EXPECT_EQ(InputService::CanTap(), c.held == 0) << "a button under the finger does not fire";
        wait(2);
        EXPECT_TRUE(InputService::CanTap());
        if (c.after == 0) {
            EXPECT_TRUE(scrolls.empty());
            continue;
        }
        ASSERT_EQ(scrolls.size(), 3u);
        EXPECT_NEAR(scrolls[0], c.after, 0.01f);
        EXPECT_NEAR(scrolls[2], c.after * (58 / 60.f) * (58 / 60.f), 0.01f);
        press(at(3, 5));
        EXPECT_EQ(scrolls.size(), 3u) << "a press stops it at once";
        release();
    }
    scrolls.clear();
    ++*InputService::BlockMapScroll;
    press(at(3, 5));
    move(at(3, 9));
    release();
    EXPECT_TRUE(scrolls.empty());
}

TEST_F(InputTest, AButtonTakesATapThatFollowsAScrollAtOnce) {
    startLevel(40);
    press(at(3, 5));
    move(at(3, 8));
    release();
    ASSERT_FALSE(InputService::CanTap());
    Pointer::current().press(at(3, 5));
    EXPECT_TRUE(InputService::CanTap()) << "also before the world has heard of it";
    Pointer::current().release();
    wait(1);
    EXPECT_TRUE(InputService::CanTap());
}

TEST_F(InputTest, OnlyElementsThatBlockKeepTheFingerFromTheWorld) {
    put<Obstacle>("rock", 3, 5);
    SceneObject& panel = coverWithElement();
    press(at(3, 5));
    release();
    EXPECT_EQ(heard(), "rock+rock-");
    panel.add<UIInputBlocker>();
    press(at(3, 5));
    release();
    EXPECT_EQ(heard(), "");
}

TEST_F(InputTest, WhatAButtonTakesTheLevelDoesNotAlsoBesideIt) {
    put<Box>("box", 3, 5);
    SceneObject& button = coverWithElement();
    button.add<Button>();
    Rectangle& area = Rectangle::of(button);
    area.setSize({40, 40});
    const auto touchFrom = [&](float column, float beside) {
        area.setAnchoredPosition(button.parent()->rectangle()->toLocal(at(3, 5)) + Vec2{beside, 0});
        press(at(column, 5));
        move(at(3, 5));
        release();
        return heard();
    };
    for (const float beside : {0.f, 50.f, 70.f}) {  // units from the button's middle; its hit area is 120 wide
        for (const float start : {3.f, 1.f})        // a tap, and a swipe that ends at the button
            EXPECT_EQ(touchFrom(start, beside), beside < 60 ? "" : "box+box-") << beside << " from " << start;
    }
    EXPECT_EQ(touchFrom(3.06f, 62), "") << "a tap that trembles off its edge";
}

TEST_F(InputTest, WhoStandsBehindAButtonThatLeavesIsDraggedOnceItHasGone) {
    put<Worker>("worker", 3, 5, Kind::Worker);
    SceneObject& button = coverWithElement();
    button.add<Button>();
    CanvasGroup& popup = button.add<CanvasGroup>();
    for (const bool leaves : {true, false}) {
        leaves ? popup.setLeaving() : popup.setInteractable(true);
        button.setActive(true);
        ++*InputService::BlockTouchInputs;
        press(at(3, 5));
        move(at(1, 5));
        button.setActive(false);
        --*InputService::BlockTouchInputs;
        wait(1);
        release();
        EXPECT_EQ(heard(), leaves ? "worker+worker.worker-" : "");
    }
}

TEST_F(InputTest, AFingerScrollsOnceItHasLeftTheButtonThatItPressed) {
    startLevel(40);
    SceneObject& button = coverWithElement();
    button.add<Button>();
    Rectangle::of(button).setSize({400, 200});
    const Vec2 middle = Rectangle::of(button).toScreen({0, 0}), width{Screen::current().area().width, 0};
    for (const Vec2 start : {middle, Rectangle::of(button).toScreen({-196, 0})}) {
        press(start);
        move(start - Vec2{8, 0});  // the finger trembles, and may slip off the button's edge
        move(start + width * 0.15f, 3);
        EXPECT_TRUE(InputService::CanTap()) << "it would act";
        release();
        wait(2);
        EXPECT_TRUE(scrolls.empty());
    }

    press(middle);
    move(middle + Vec2{0, width.x * 0.3f}, 3);
    EXPECT_FALSE(scrolls.empty());
    EXPECT_FALSE(InputService::CanTap());
    release();
}

TEST_F(InputTest, APickupIsTouchedThroughAWumbleThatKeepsCompany) {
    put<Obstacle>("wumble", 3, 5, Kind::PresenceWumble);
    const Vec2 body = at(3, 5), head = view.toScreen({3, 1, 5});
    const auto touch = [&](Vec2 point) {
        press(point);
        release();
        return heard();
    };
    EXPECT_EQ(touch(body), "wumble+wumble-");
    EXPECT_EQ(touch(head), "wumble+wumble-");
    SceneObject& coin = put<Obstacle>("coin", 3, 6, Kind::LevelCurrency).object();
    EXPECT_EQ(touch(head), "coin+coin-");
    coin.setPosition({3, -0.2f, 5});
    EXPECT_EQ(touch(body), "coin+coin-");
}

TEST_F(InputTest, ATapOnWhoHidesAPickupTakesIt) {
    put<Worker>("worker", 3, 5, Kind::Worker);
    put<Obstacle>("box", 3, 5, Kind::Chest).object().setPosition({3, -0.2f, 5});
    press(at(3, 5));
    EXPECT_EQ(heard(), "worker+");
    release();
    EXPECT_EQ(heard(), "worker-box+box-");
    press(at(3, 5));
    move(at(1, 5));
    release();
    EXPECT_EQ(heard(), "worker+worker.worker-") << "who is dragged leaves it";
}

TEST_F(InputTest, APickupBelowAButtonIsTakenWithTheTapThatPressesIt) {
    put<Obstacle>("rock", 3, 5);
    put<Obstacle>("coin", 3, 5, Kind::LevelCurrency);
    SceneObject& button = coverWithElement();
    struct Tray : UIInputBlocker {
        Tray() { _leavesPickups = true; }
    };
    button.add<Tray>();
    press(at(3, 5));
    EXPECT_EQ(heard(), "coin+coin-");
    EXPECT_TRUE(InputService::CanTap()) << "the button acts as well";
    release();
}

TEST_F(InputTest, WhatIsBeforeAThingThatIsOnlyFeltIsNearer) {
    put<Obstacle>("box", 3, 5);
    struct Feeler : UIInputBlocker {
        Feeler() { _leavesNearer = true; }
    };
    SceneObject& button = coverWithElement();
    button.add<Feeler>();
    const Vec2 belly = at(3, 4.6f);
    press(belly);
    release();
    EXPECT_EQ(heard(), "") << "nor anything else that is large";
    SceneObject& coin = put<Obstacle>("coin", 3, 4, Kind::LevelCurrency).object();
    press(belly);
    EXPECT_FALSE(InputService::CanTap()) << "the button does not act";
    release();
    EXPECT_EQ(heard(), "coin+coin-");
    coin.setPosition({0, 0, 0});
    put<Worker>("worker", 3, 4, Kind::Worker);
    press(belly);
    EXPECT_FALSE(InputService::CanTap()) << "nor here";
    move(at(1, 4));
    release();
    EXPECT_EQ(heard(), "worker+worker.worker-");
}

TEST_F(InputTest, ARecordedFingerPlays) {
    put<Worker>("worker", 3, 5, Kind::Worker);
    const Vec2 place = at(3, 5);
    auto script = TouchScript::read("taps", format("0.1 drag {} {} 200 700\n1 drag 900 300 900 900", place.x, place.y));
    ASSERT_TRUE(script) << script.error;
    for (double time = 0; time < 2; time += frame) {
        script->play(time);
        game.frame(frame);
    }
    const std::string text = heard();
    EXPECT_TRUE(text.starts_with("worker+worker.worker.") && text.ends_with("worker.worker-")) << text;
    EXPECT_GT(scrolls.size(), 30u);
}
