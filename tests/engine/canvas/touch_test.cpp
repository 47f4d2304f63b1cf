#include "engine/canvas/touch.h"

#include "canvas_fixture.h"
#include "engine/canvas/button.h"
#include "engine/canvas/group.h"
#include "engine/canvas/scroll_view.h"
#include "engine/canvas/slider.h"
#include "engine/canvas/text_field.h"
#include "engine/canvas/toggle.h"

// Records the touch events that it receives.
struct Witness : Component, Pressable, Clickable, Hoverable, Draggable {
    std::string story;
    bool drags = false;
    void OnPointerDown(const Touch&) override { story += "down "; }
    void OnPointerUp(const Touch&) override { story += "up "; }
    void OnPointerClick(const Touch&) override { story += "click "; }
    void OnPointerEnter(const Touch&) override { story += "enter "; }
    void OnPointerExit(const Touch&) override { story += "exit "; }
    bool takesDrag(Vec2) const override { return drags; }
    void OnDragBegin(const Touch&) override { story += "drag "; }
    void OnDrag(const Touch& touch) override { story += touch.step.x > 0 ? "right " : "left "; }
    void OnDragEnd(const Touch&) override { story += "drop "; }
    std::string heard() { return std::exchange(story, ""); }
};

struct TouchTest : CanvasTest {
    template <class T>
    T& make(SceneObject& parent, const char* name, Vec2 position, Vec2 size) {
        SceneObject& object = element(parent, name, position, size).object();
        object.add<Image>();
        return object.add<T>();
    }
    int clicks = 0;
    struct Listener : LivingObject {
        ~Listener() override { end(); }
        using LivingObject::on;
    } listener;
    void count(Button& button) {
        listener.on(button.onClick, [this] { ++clicks; });
    }
    static constexpr Vec2 middle{270, 480};
};

TEST_F(TouchTest, WhatIsPressedKeepsTheFinger) {
    Witness &below = make<Witness>(*root, "Below", {0, 0}, {200, 200}),
            &above = make<Witness>(*root, "Above", {100, 0}, {200, 200});
    tap(middle + Vec2{10, 0});
    EXPECT_EQ(above.heard(), "enter down up click ");
    EXPECT_EQ(below.heard(), "");

    press(middle + Vec2{10, 0});
    moveTo(middle - Vec2{10, 0});
    EXPECT_EQ(above.heard(), "down exit ");
    moveTo(middle + Vec2{10, 0});
    moveTo(middle - Vec2{10, 0});
    release();
    EXPECT_EQ(above.heard(), "enter exit up ");
    EXPECT_EQ(below.heard(), "enter ") << "released on it, but not pressed";

    above.drags = true;
    press(middle + Vec2{60, 0});
    moveTo(middle + Vec2{62, 0});  // not far enough to start a drag
    moveTo(middle + Vec2{90, 0});
    moveTo(middle + Vec2{60, 0});
    release();
    EXPECT_EQ(above.heard(), "enter down drag right left drop up ");

    press(middle + Vec2{60, 0});
    above.object().destroy();
    release();  // the pressed element no longer exists
    tap(middle);
    EXPECT_EQ(below.heard(), "exit enter down up click ");
}

TEST_F(TouchTest, AQuickTapWithinOneFrameClicks) {
    Button& button = make<Button>(*root, "Button", {0, 0}, {200, 200});
    count(button);
    Pointer::current().press(middle);
    Pointer::current().release();
    game.frame(0.3);
    game.frame(0.3);
    EXPECT_EQ(clicks, 1);
}

TEST_F(TouchTest, MeansOnlyWhatCouldBeSeenForLongEnough) {
    const struct {
        const char* what;
        Sight sight;
        bool tapsOn;  // whether the player keeps tapping there, starting before the element appears
        double seconds;
        bool isMeant;
    } cases[] = {
        {"what the player has opened", Sight::Expected, false, 0.1, true},
        {"the same, where they tap on", Sight::Expected, true, 0.2, false},
        {"the same, later", Sight::Expected, true, 0.6, true},
        {"what has just come unasked", Sight::Unasked, false, 0.2, false},
        {"what came unasked", Sight::Unasked, false, 0.6, true},
        {"the same, where they tap on", Sight::Unasked, true, 0.6, false},
        {"a price that has just come", Sight::Price, false, 0.3, false},
        {"a price", Sight::Price, false, 0.7, true},
        {"a price where they tap on and on", Sight::Price, true, 3, false},
    };
    for (const auto& each : cases) {
        Button& button = make<Button>(*root, "Button", {0, 0}, {200, 200});
        auto& group = button.object().add<CanvasGroup>();
        const auto pass = [&](double seconds, bool taps) {
            for (; seconds > 0.01; seconds -= 0.1) {
                if (taps) Pointer::current().press(middle), Pointer::current().release();
                game.frame(0.1);
            }
        };
        pass(3, false);
        pass(0.5, each.tapsOn);
        group.appear(each.sight);
        pass(each.seconds, each.tapsOn);
        EXPECT_EQ(canMean(middle, button.object()), each.isMeant) << each.what << " after " << each.seconds << " s";
        button.object().destroy();
    }
}

TEST_F(TouchTest, ButtonsCanBeSwitchedOffByThemselvesAndByGroups) {
    SceneObject& group = element(*root, "Group", {0, 0}, {400, 400}).object();
    Button& button = make<Button>(group, "Button", {0, 0}, {200, 200});
    count(button);
    auto& alpha = group.add<CanvasGroup>();
    tap(middle);
    EXPECT_EQ(clicks, 1);
    alpha.setInteractable(false);
    tap(middle);
    alpha.setInteractable(true);
    button.setInteractable(false);
    tap(middle);
    button.click();
    EXPECT_EQ(clicks, 1);
    EXPECT_FALSE(button.pressed());
    button.setInteractable(true);
    press(middle);
    EXPECT_TRUE(button.pressed());
    group.setActive(false);
    release();
    EXPECT_FALSE(button.pressed());
    EXPECT_EQ(clicks, 1);
}

TEST_F(TouchTest, SmallButtonsAreFeltBesideThem) {
    make<Witness>(*root, "Panel", {0, 0}, {800, 800});
    Button &small = make<Button>(*root, "Small", {0, 0}, {40, 40}),
           &neighbour = make<Button>(*root, "Neighbour", {80, 0}, {80, 80});
    count(small);
    tap(middle - Vec2{25, 0});
    EXPECT_EQ(clicks, 1) << "50 units beside its middle";
    tap(middle - Vec2{35, 0});
    EXPECT_EQ(clicks, 1);
    tap(middle + Vec2{25, 0});
    EXPECT_EQ(clicks, 1) << "there it is on the neighbour";
    count(neighbour);
    tap(middle + Vec2{25, 0});
    EXPECT_EQ(clicks, 2);
    make<Button>(*root, "Below", {0, -70}, {40, 40});
    tap(middle - Vec2{0, 12});
    EXPECT_EQ(clicks, 3) << "it is nearer than the one below, though that lies in front";
}

TEST_F(TouchTest, AButtonSinksWithAllThatIsInIt) {
    Button& button = make<Button>(*root, "Button", {0, 0}, {200, 200});
    Rectangle& label = element(button.object(), "Label", {0, 20}, {50, 50});
    press(middle);
    game.run(0.1);
    EXPECT_FLOAT_EQ(label.anchoredPosition().y, 12);
    moveTo({0, 0});
    game.run(0.2);
    EXPECT_FLOAT_EQ(label.anchoredPosition().y, 20) << "the finger is no longer on it";
    moveTo(middle);
    Rectangle& late = element(button.object(), "Late", {0, 0}, {50, 50});
    release();
    game.run(0.2);
    EXPECT_FLOAT_EQ(label.anchoredPosition().y, 20);
    EXPECT_FLOAT_EQ(late.anchoredPosition().y, 0);
}

TEST_F(TouchTest, AButtonIsFeltWhereItStandsAlsoWhileItIsSunk) {
    make<Button>(*root, "Card", {0, 0}, {400, 400});
    Button& info = element(*root, "Info", {0, 0}, {80, 80}).object().add<Button>();
    element(info.object(), "Face", {0, 0}, {80, 80}).object().add<Image>();
    count(info);
    const Vec2 upperEdge = middle + Vec2{0, 19};
    const struct {
        float up;
        int clicks;
    } cases[] = {{0, 1}, {4, 1}, {12, 0}};  // the finger stays still, trembles, or leaves the button
    for (const auto& c : cases) {
        clicks = 0;
        press(upperEdge);
        game.run(0.1);
        moveTo(upperEdge + Vec2{1, c.up});
        game.run(0.2);
        EXPECT_EQ(info.sunk() > 0, c.clicks > 0) << "it looks as if it would act, " << c.up << " pixels";
        release();
        EXPECT_EQ(clicks, c.clicks) << c.up << " pixels";
        game.run(0.2);
    }
}

TEST_F(TouchTest, TogglesAndSlidersTellWhatAFingerDid) {
    std::string told;
    Toggle& toggle = make<Toggle>(*root, "Toggle", {0, 200}, {152, 84});
    listener.on(toggle.onChanged, [&told](bool isOn) { told += isOn ? "on " : "off "; });
    tap(middle + Vec2{0, 100});
    tap(middle + Vec2{0, 100});
    toggle.setSilently(true);
    EXPECT_EQ(told, "on off ");
    EXPECT_TRUE(toggle.isOn());

    Slider& slider = make<Slider>(*root, "Slider", {0, 0}, {200, 60});
    listener.on(slider.onChanged, [&told](float value) { told += format("{} ", value); });
    told.clear();
    slider.setSilently(0.1f);
    press(middle);
    moveTo(middle + Vec2{25, 3});
    moveTo(middle + Vec2{500, 300});
    release();
    EXPECT_EQ(told, "0.5 0.75 1 ");
}

struct TextFieldTest : TouchTest {
    struct Field : TextField {
        using TextField::_label;
        using TextField::_limit;
    };
    Field& field = make<Field>(*root, "Field", {0, 0}, {400, 80});
    void type(std::string_view text) {
        Pointer::current().type(text);
        game.frame(0.02);
    }
    void keys(std::initializer_list<Key> keys, bool shift = false) {
        Pointer::current().holdShift(shift);
        for (Key key : keys) Pointer::current().press(key);
        game.frame(0.02);
    }
};

TEST_F(TextFieldTest, EditsWholeCharacters) {
    field._limit = 6;
    type("not yet");
    EXPECT_EQ(field.text(), "");
    tap(middle);
    type("Grü\n");
    type("ße 🍬 und mehr");
    EXPECT_EQ(field.text(), "Grüße ");
    keys({Key::Left, Key::Left, Key::Backspace});
    EXPECT_EQ(field.text(), "Grüe ");
    type("🍬");
    EXPECT_EQ(field.text(), "Grü🍬e ");
    keys({Key::Left, Key::Left}, true);
    type("o");
    EXPECT_EQ(field.text(), "Groe ");
    keys({Key::Home, Key::Delete, Key::End, Key::Backspace, Key::Backspace});
    EXPECT_EQ(field.text(), "ro");
    keys({Key::Left, Key::SelectAll});
    type("all");
    EXPECT_EQ(field.text(), "all");
    Pointer::current().press(Key::Backspace);
    Pointer::current().type("so");
    Pointer::current().press(Key::Left);
    type("s");
    EXPECT_EQ(field.text(), "alsso") << "one slow frame hears of all of them, in their order";

    std::string told;
    listener.on(field.onChanged, [&told](const std::string& text) { told += text + " "; });
    listener.on(field.onSubmitted, [&told](const std::string& text) { told += "(" + text + ")"; });
    field.setSilently("silent");
    field.set("tea");
    tap({10, 10});
    type("x");
    Pointer::current().press(middle);
    release();  // pressed and released in the same frame
    type("s");
    keys({Key::Enter});
    EXPECT_EQ(told, "tea teas (teas)");
    EXPECT_FALSE(field.hasFocus());
}

TEST_F(TextFieldTest, AFingerPlacesTheCaretAndSelects) {
    field.object().setActive(false);
    auto& written = *spawn("widgets/TextField", scope, root).get<TextField>();
    const Rectangle& label = *written.object().child("Window/Text")->rectangle();
    EXPECT_EQ(label.object().get<Label>()->color(), Color::hex(0x47203F)) << "as its prefab says";
    written.set("iiii <b>MMMM");
    const auto pointAt = [&](float place) { return label.toScreen({label.rect().x + place, 0}); };
    press(pointAt(0));
    moveTo(pointAt(30));
    release();
    type("a");
    EXPECT_EQ(written.text(), "ai <b>MMMM") << "three narrow letters are about 30 wide";
    tap(pointAt(400));
    type("!");
    EXPECT_EQ(written.text(), "ai <b>MMMM!") << "beside the text is at its end";

    const float edge = pointAt(label.size().x).x;
    written.set("A text that is much too long for a field as small as this one");
    EXPECT_LT(pointAt(label.size().x).x, edge - 50) << "it moved aside";
    keys({Key::Home});
    EXPECT_EQ(pointAt(label.size().x).x, edge);
}
