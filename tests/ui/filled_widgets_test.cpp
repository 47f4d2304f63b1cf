// Tests widgets whose contents are set from code, mostly with the game's own prefabs.
#include "core/application/ServiceUtilities.h"
#include "engine/canvas/button.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/label.h"
#include "engine/canvas/touch.h"
#include "engine/storage/files.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/visuals/UIPopupsSettings.h"
#include "ui/maker/GenericAnimatorEventListener.h"
#include "ui/maker/TollmarkLayoutGroup.h"
#include "ui/panels_game.h"
#include "ui/widgets/CountdownLabel.h"
#include "ui/widgets/FillBar.h"
#include "ui/widgets/NotificationIcon.h"
#include "ui/widgets/ShowForDuration.h"
#include "ui/widgets/ThemedHeadings.h"
#include "ui/widgets/buttons/PriceButton.h"
#include "ui/widgets/buttons/SideButton.h"

namespace {
struct ActionDiary : Component {
    std::string written;
    void Write(const std::string& word) { written += word; }
};

struct FilledWidgets : PanelsGame {
    SceneObject& canvas = *new SceneObject(scope, "Canvas");
    Ref<SceneObject> widget;
    FilledWidgets() {
        canvas.add<Canvas>();
        ServiceUtilities::SetupRootProvider(scope);
    }

    template <class T>
    T& make(const char* address) {
        widget = &spawn(address, scope, &canvas);
        return *widget->get<T>();
    }
    template <class T>
    T& makeOf(const char* text) {
        EXPECT_TRUE(writeFile(data.path() + "/Own", text));
        ContentFiles::addDownloaded("Own.json", data.path() + "/Own");
        return make<T>("Own");
    }
    std::string text(const char* path) const { return widget->child(path)->get<Label>()->text(); }
    std::string sprite(const char* path) const { return widget->child(path)->get<Image>()->sprite(); }
    bool shows(const char* path) const { return widget->child(path)->activeInHierarchy(); }
};
}  // namespace
CONTENT(ActionDiary, ACTION(Write))

TEST_F(FilledWidgets, APriceShowsItsCurrencyAndWhetherItCanBePaid) {
    auto& button = make<PriceButton>("widgets/PriceButton");
    button.Show(CurrencyTypes::Gem, 1500, true);
    EXPECT_EQ(text("Price"), "<sprite name=gem> 1,500");
    EXPECT_EQ(sprite("."), "button_large_pink");
    EXPECT_EQ(widget->get<Button>()->sprites().pressed, "button_pressed_pink");
    button.Show(CurrencyTypes::Gold, 1500, false);
    EXPECT_EQ(text("Price"), "<sprite name=gold> 1.5K");
    EXPECT_EQ(sprite("."), "button_large_grey");
    EXPECT_NE(widget->child("Price")->get<Label>()->color(), Color());
    EXPECT_FALSE(canMean({}, *widget)) << "a finger may be on its way to what was there before";
    game.game.run(0.6);
    EXPECT_TRUE(canMean({}, *widget));
}

TEST_F(FilledWidgets, ALockedSideButtonTakesNoPressAndABadgeHasOneLook) {
    auto& button = make<SideButton>("widgets/SideButton");
    button.Badge().ShowNotificationBadgeAsInfo("3");
    EXPECT_TRUE(button.Badge().IsVisible());
    button.Badge().ShowNotificationBadgeAsNewItems();
    EXPECT_TRUE(shows("Unlocked/Badge/New"));
    EXPECT_FALSE(button.Badge().IsVisible());
    button.SetLocked(true, 7);
    EXPECT_FALSE(widget->get<Button>()->usable() || shows("Unlocked/Badge/New"));
    EXPECT_TRUE(text("Locked/Chip/Label").ends_with(" 7"));
}

TEST_F(FilledWidgets, ACountdownFollowsTheClockAndEndsOnce) {
    auto& countdown = makeOf<CountdownLabel>(R"({"use": "Countdown", "vars": {"sentence": "Time_EndsIn_pzwrduy"}})");
    int ends = 0;
    countdown.OnEnded.add({Life::always(), [&ends] { ++ends; }});
    countdown.CountTo(game.time().Now() + TimeSpan::FromSeconds(62));
    EXPECT_EQ(text("."), "Ends in 1m 2s");
    game.game.frame(60.5);
    EXPECT_EQ(text("."), "Ends in 2s");
    EXPECT_EQ(ends, 0);
    game.game.run(3);
    EXPECT_EQ(ends, 1);
}

TEST_F(FilledWidgets, HeadingsTakeTheColoursOfAnEvent) {
    UIPopupsSettings event;
    event.ChestTag_BannerBackgroundColor = event.TitlePanelBackgroundColor = Color::hex(0x123456);
    event.TitlePanelTextMaterial = "StrokedGold";
    scope.get<ConfigService>().AddDynamicScriptables({ConfigAsset(event)}, "Fair");
    make<BannerTagUI>("BannerTag").Refresh("Fair");
    EXPECT_EQ(widget->get<Image>()->color(), Color::hex(0x123456));
    make<TitleHeaderUI>("ThemedTitle").Refresh("Fair");
    widget->child("Label")->get<Label>()->setText("Fair");
    EXPECT_EQ(widget->get<Image>()->color(), Color::hex(0x123456));
    EXPECT_EQ(widget->child("Label")->get<Label>()->style().material, "StrokedGold");
}

TEST_F(FilledWidgets, TimersAndClipMomentsDoWhatIsWiredUp) {
    auto& diary = makeOf<ActionDiary>(R"json({"components": {"ActionDiary": {},
        "ShowForDuration": {"OnStartDuration": [["Write", "("]], "OnEndDuration": [["Write", ")"]]},
        "GenericAnimatorEventListener": {"AllParticles": [
            {"ID": "Pop", "TriggerActions": [["Write", "a"], ["Write", "b"]]}, {"ID": "Pop", "TriggerActions": [["Write", "c"]]}]}}})json");
    auto& timer = *widget->get<ShowForDuration>();
    timer.Show(2);
    game.game.frame(1);
    timer.Show(5);
    game.game.frame(4.9);
    widget->get<GenericAnimatorEventListener>()->Trigger("Pop");
    widget->get<GenericAnimatorEventListener>()->Trigger("Bang");
    game.game.run(1);
    EXPECT_EQ(diary.written, "(ab)");
    EXPECT_TRUE(log.has("Particle Trigger Not Found Bang"));
}

TEST_F(FilledWidgets, SectionsAreStackedAsHighAsTheirRows) {
    auto& group = makeOf<TollmarkLayoutGroup>(R"({"components": {"Rectangle": {"size": [500, 10]},
        "TollmarkLayoutGroup": {"rectTransform": ".", "childRects": ["A", "Off", "B"], "resizeChildrenRects": ["B"], "padding": 10, "endpadding": 30}},
        "children": [{"name": "A", "components": {"Rectangle": {"size": [10, 100]}}}, {"name": "Off", "active": false},
            {"name": "B", "components": {"Rectangle": {"size": [10, 10]}}, "children": [
                {"components": {"Rectangle": {"position": [0, -20], "size": [10, 40]}}},
                {"components": {"Rectangle": {"position": [50, -20], "size": [10, 40]}}},
                {"components": {"Rectangle": {"position": [0, -90], "size": [10, 60]}}}]}]})");
    group.RefreshLayout();
    EXPECT_EQ(widget->child("B")->rectangle()->size(), (Vec2{500, 120}));
    EXPECT_EQ(widget->child("A")->rectangle()->anchoredPosition().y, -100);
    EXPECT_EQ(widget->child("B")->rectangle()->anchoredPosition().y, -215);
    EXPECT_EQ(widget->rectangle()->size().y, 305);
}
