#include "engine/canvas/canvas.h"
#include "support/content_folder.h"
#include "ui/maker/HorAndVertLayoutGroup.h"
#include "ui/panels_game.h"
#include "ui/widgets/AddressableButtonSprites.h"
#include "ui/widgets/AddressableImage.h"
#include "ui/widgets/PressHoldButton.h"

namespace {
struct Widgets : PanelsGame {
    SceneObject& canvas = *new SceneObject(scope, "Canvas");
    Widgets() { canvas.add<Canvas>(); }
    template <class T>
    T& add() {
        return canvas.addChild("Widget").add<T>();
    }
};
}  // namespace

TEST_F(Widgets, KeepTheirSpriteWhenThereIsNoOther) {
    auto& image = add<AddressableImage>();
    image.SetSprite("bag");
    image.SetSprite("");
    EXPECT_EQ(image.sprite(), "bag");
    image.SetOverrideSprite("balloon");
    auto& button = add<AddressableButtonSprites>();
    button.SetPressedSprite("bag");
    EXPECT_EQ(log.text(), "");
    image.SetSprite("nothing");
    image.SetOverrideSprite("nothing");
    button.SetPressedSprite("nothing");
    EXPECT_TRUE(log.has("There is no picture 'nothing'"));
    EXPECT_EQ(image.sprite(), "bag");
    EXPECT_EQ(image.overrideSprite(), "balloon");
    EXPECT_EQ(button.sprites().pressed, "bag");
    image.SetDefaultSprite("");
    button.SetPressedSprite("");
    EXPECT_EQ(image.sprite() + button.sprites().pressed, "");
}

TEST_F(Widgets, ClickFasterWhileHeld) {
    auto& button = add<PressHoldButton>();
    int clicks = 0;
    button.onClick.add({Life::always(), [&clicks] { ++clicks; }});
    const auto clicksAfter = [&](std::initializer_list<double> frames) {
        clicks = 0;
        button.OnPointerDown({});
        for (const double frame : frames) game.game.frame(frame);
        EXPECT_EQ(button.ClickProgression(), clicks);
        button.OnPointerUp({});
        button.OnPointerClick({});
        return clicks;
    };
    EXPECT_EQ(clicksAfter({0.9}), 1) << "a click like any other";
    EXPECT_EQ(clicksAfter({1.0, 0.7, 0.1}), 2);
    for (int i = 0; i < 30; ++i) game.game.frame(0.01);
    EXPECT_EQ(button.ClickProgression(), 2) << "released";
    EXPECT_LE(clicksAfter({1000}), PressHoldButton::MAX_RAISE_PER_FRAME);
}

TEST_F(Widgets, BeginANewRowWhenOneIsFull) {
    const ContentFolder files{
        {"Row.json", "{}"},
        {"Rows.json",
         R"({"components": {"HorAndVertLayoutGroup": {"_nestedLayoutTemplate": "Row", "_itemsPerNestedGroup": 2}}})"}};
    SceneObject& rows = spawn("Rows", scope, &canvas);
    auto& group = *rows.get<HorAndVertLayoutGroup>();
    const auto afterAdding = [&](int items) {
        for (int i = 0; i < items; ++i) group.AddToLayout(canvas.addChild("Item"));
        game.game.frame(0.1);
        std::vector<size_t> lengths;
        for (const SceneObject* row : rows.children()) lengths.push_back(row->children().size());
        return lengths;
    };
    EXPECT_EQ(afterAdding(5), (std::vector<size_t>{2, 2, 1}));
    group.Clear();
    EXPECT_EQ(afterAdding(2), std::vector<size_t>{2});
}
