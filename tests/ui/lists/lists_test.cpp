#include "engine/canvas/canvas_fixture.h"
#include "engine/canvas/label.h"
#include "engine/canvas/scroll_view.h"
#include "engine/scene/prefab.h"
#include "engine/storage/files.h"
#include "support/allocations.h"
#include "ui/lists/InfiniteScroller.h"
#include "ui/lists/PooledItems.h"

namespace {
// Tests the game's own list widgets, with plain boxes as items.
struct Lists : CanvasTest, LivingObject {
    TemporaryFolder folder;
    Lists() { write("TestBox", R"({"components": {"Rectangle": {"size": [200, 100]}}})"); }
    ~Lists() override { end(); }
    using LivingObject::on;

    void write(const std::string& name, const char* text) {
        ASSERT_TRUE(writeFile(folder.path() + "/" + name, text));
        ContentFiles::addDownloaded(name + ".json", folder.path() + "/" + name);
    }
    SceneObject& make(const char* text) {
        write("TestList", text);
        return spawn("TestList", scope, root);
    }
    // Returns how far the top edge of `element` is below the top edge of `in`, in canvas units.
    static float depth(const SceneObject& element, const SceneObject& in) {
        const Vec2 top = element.rectangle()->toScreen({0, element.rectangle()->rect().top()});
        return in.rectangle()->rect().top() - in.rectangle()->toLocal(top).y;
    }
    InfiniteScrollerPooledItemSpawner& longList() {
        return *make(R"({"use": "lists/LongList", "vars": {"item": "TestBox", "height": 100, "spacing": 10},
            "components": {"Rectangle": {"size": [400, 500]},
                           "InfiniteScrollerPooledItemSpawner": {"topItem": "Content/Head", "bottomItem": "Content/Foot"}},
            "children": [{"name": "Content", "children": [
                {"name": "Head", "components": {"Rectangle": {"size": [0, 320]}}},
                {"name": "Foot", "components": {"Rectangle": {"size": [0, 80]}}}]}]})")
                    .get<InfiniteScrollerPooledItemSpawner>();
    }
};
}  // namespace

TEST_F(Lists, AGridGrowsWithItsItemsAndUsesThemAgain) {
    SceneObject& list = make(R"({"use": "lists/ScrollList", "vars": {"item": "TestBox", "columns": 3, "spacing": 10},
        "components": {"Rectangle": {"size": [700, 1], "fit": "Height", "largest": [0, 300]}}})");
    auto& items = *list.getBelow<PooledItems>();
    const auto fill = [&](int count) {
        items.Fill(std::vector<int>(count), [](Rectangle&, int) {});
        game.run(0.1);
    };
    fill(4);
    EXPECT_EQ(list.rectangle()->size().y, 210);
    EXPECT_EQ(items.At(0).localPosition().x, -210);
    EXPECT_EQ(items.At(3).localPosition().x, 0) << "alone in its row";
    EXPECT_NEAR(depth(items.At(3), list), 110, 0.01);

    fill(30);
    EXPECT_EQ(list.rectangle()->size().y, 300);
    EXPECT_NEAR(depth(items.At(0), list), 0, 0.01);
    list.get<ScrollView>()->setVerticalPosition(0);
    EXPECT_NEAR(depth(items.At(29), list), 200, 0.01) << "the last row can be scrolled to";

    fill(1);
    EXPECT_EQ(items.object().children().size(), 30u);
    EXPECT_EQ(list.rectangle()->size().y, 100);
    EXPECT_NEAR(depth(items.At(0), list), 0, 0.01);
}

TEST_F(Lists, APopupIsAsHighAsWhatIsInIt) {
    SceneObject& popup = make(R"({"use": "ColumnPopup", "components": {"UIPanel_Popup": {}}, "children": [
        {"name": "Text", "use": "Paragraph", "vars": {"text": "Short"}}, {"use": "TestBox"}]})");
    game.frame(0.1);
    const float height = popup.rectangle()->size().y, line = popup.child("Text")->rectangle()->size().y;
    EXPECT_NEAR(height, 120 + line + 28 + 100 + 80, 0.01);
    popup.child("Text")->get<Label>()->setText("One\ntwo\nthree");
    game.frame(0.1);
    EXPECT_NEAR(popup.rectangle()->size().y, height + 2 * line, 0.01);
    EXPECT_NEAR(depth(*popup.child("TestBox"), popup), 120 + 3 * line + 28, 0.01);
    EXPECT_NEAR(depth(*popup.child("Title"), popup), -66, 0.01);
}

TEST_F(Lists, ALongListShowsEveryVisibleRowAtEveryPosition) {
    auto& list = longList();
    EXPECT_EQ(list.GetItemById(0), nullptr) << "it has no rows yet";
    list.ItemCount = 50;
    list.RefreshScrollItems();
    auto& view = *list.object().get<ScrollView>();
    ASSERT_EQ(view.content().size().y, 320 + 5490 + 80);
    for (float scrolled = 0; scrolled <= 5390; scrolled += 49) {
        view.setVerticalPosition(1 - scrolled / 5390);
        game.frame(0.02);
        for (int row = 0; row < 50; ++row) {
            const float top = 320 + 110 * float(row) - scrolled;
            const SceneObject* item = list.GetItemById(row);
            if (top > -99 && top < 499) ASSERT_TRUE(item) << row << " at " << scrolled;
            if (top < -111 || top > 501) ASSERT_FALSE(item) << row << " at " << scrolled;
            if (item) ASSERT_NEAR(depth(*item, list.object()), top, 0.1);
        }
    }
    EXPECT_NEAR(depth(*list.object().child("Content/Foot"), list.object()), 420, 0.1);
    list.ClearScrollItems();
    EXPECT_EQ(list.GetItemById(49), nullptr);
}

TEST_F(Lists, TenThousandRowsNeedFewObjectsAndNoMemory) {
    auto& list = longList();
    int filled = 0;
    on(list.OnObjectAdded, [&filled](int, SceneObject&) { ++filled; });
    list.ItemCount = 10000;
    list.RefreshScrollItems();
    Rectangle& content = list.object().get<ScrollView>()->content();
    const auto scroll = [&] {
        for (int frame = 0; frame < 100; ++frame) {
            content.setAnchoredPosition(content.anchoredPosition() + Vec2{0, 77});
            game.frame(0.02);
        }
    };
    scroll();
    const long before = allocations();
    scroll();
    EXPECT_EQ(allocations(), before);
    EXPECT_EQ(filled, (15400 + 500 - 320) / 110 + 1) << "each row once";
    EXPECT_LE(content.object().children().size(), 500u / 110 + 2 + 2) << "with header and footer";
}
