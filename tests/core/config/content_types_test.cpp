// Tests for the special field types in content files: tables of values, class names, mappings.
#include <gtest/gtest.h>

#include "core/config/SerializedType.h"
#include "core/config/ToggleMapping.h"
#include "core/config/ValueDefinition.h"
#include "core/util/Comparison.h"
#include "engine/base/scope.h"
#include "engine/scene/prefab.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

TEST(ValueDefinition, HasANumberForEachLevel) {
    for (const char* lines : {"[10, 20, 30]", R"("10\n20\n30\n")", R"(" 10\r\n2,0\r\n30")"}) {
        ValueDefinition values;
        ASSERT_TRUE(fromJson(values.StatValueDefinitions, lines, {"Values"})) << lines;
        EXPECT_EQ(values.MaxLevel(), 3);
        EXPECT_EQ(values.GetValues(-1), 10);
        EXPECT_EQ(values.GetValues(1), 20);
        EXPECT_EQ(values.GetValues(7), 30);
    }
}

TEST(ValueDefinition, ABadLineIsNamedAndChangesNothing) {
    struct Case {
        const char *lines, *message;
    };
    for (const auto& [lines, message] : {Case{R"("10\n\n30")", "Values:1: '' in line 2 is no number"},
                                         {R"("")", "'' in line 1 is no number"},
                                         {R"("10\nmany")", "'many' in line 2 is no number"},
                                         {"[1, \"2\"]", "expected a number"}}) {
        LogRecorder log;
        ValuesPerLevel values{{5}};
        EXPECT_FALSE(fromJson(values, lines, {"Values"}));
        EXPECT_TRUE(log.has(message)) << log.text();
        EXPECT_EQ(values.Values, std::vector<double>{5});
    }
    EXPECT_EQ(ValueDefinition().GetValues(3), 0);
}

namespace {
struct DoughProcessor : LivingObject {
    int depth = 3;
};
struct NamedProcessor : LivingObject {};
}  // namespace
CONTENT(DoughProcessor, depth)
CONTENT(NamedProcessor)

TEST(SerializedType, MakesObjectsOfANamedClass) {
    SerializedType type;
    EXPECT_TRUE(fromJson(type, R"("DoughProcessor")", {"type"}));
    std::unique_ptr<DoughProcessor> processor(type.TryCreateInstance<DoughProcessor>());
    ASSERT_TRUE(processor);
    EXPECT_EQ(processor->depth, 3);
    EXPECT_EQ(type.TryCreateInstance<NamedProcessor>(), nullptr);
    EXPECT_EQ(toJson(type).write(), R"("DoughProcessor")");

    LogRecorder log;
    EXPECT_FALSE(fromJson(type, R"("DoughProcesor")", {"type"}));
    EXPECT_TRUE(log.has("there is no class 'DoughProcesor'; did you mean 'DoughProcessor'?"));
    EXPECT_EQ(type.TryCreateInstance<DoughProcessor>(), nullptr);
}

namespace {
struct Shelf : Component {
    std::vector<BoolStateToggleMapping> _shown;
    std::vector<GenericMapping<Comparison, int>> _numbers;
};
}  // namespace
CONTENT(Shelf, _shown, _numbers)

class Mappings : public testing::Test {
protected:
    Game game;
    ContentFolder folder{{"Shelf.json", R"({
        "components": {"Shelf": {
            "_shown": [{"key": true, "value": ["Open", "Both"]}, {"key": false, "value": ["Closed", "Both"]}],
            "_numbers": [{"key": "Equal", "value": 3}, {"key": "Equal", "value": 4}]}},
        "children": [{"name": "Open"}, {"name": "Closed"}, {"name": "Both"}]})"}};
    Scope scope{"Test"};
    SceneObject& object = spawn("Shelf", scope);
    Shelf& shelf = *object.get<Shelf>();

    std::string shown() {
        std::string names;
        for (SceneObject* child : object.children()) names += child->active() ? child->name + " " : "";
        return names;
    }
};

TEST_F(Mappings, TheFirstWithAKeyCounts) {
    EXPECT_EQ(Get(shelf._numbers, Comparison::Equal, 7), 3);
    EXPECT_EQ(Get(shelf._numbers, Comparison::LessThan, 7), 7);
}

TEST_F(Mappings, ShowTheObjectsOfOneKey) {
    for (bool persists : {true, false}) {
        EXPECT_TRUE(SetActiveToggle(shelf._shown, true, persists));
        EXPECT_EQ(shown(), "Open Both ");
        EXPECT_TRUE(SetActiveToggle(shelf._shown, false, persists));
        EXPECT_EQ(shown(), "Closed Both ");
    }
    object.child("Closed")->destroy();
    shelf._shown.erase(shelf._shown.begin());
    EXPECT_FALSE(SetActiveToggle(shelf._shown, true, true));
    EXPECT_EQ(shown(), "");
}

TEST(Comparison, Compares) {
    struct Case {
        Comparison comparator;
        bool below, same, above;  // the expected results of comparing 2, 3 and 4 with 3
    };
    for (const auto& [comparator, below, same, above] : {Case{Comparison::LessThan, true, false, false},
                                                         {Comparison::LessThanOrEqual, true, true, false},
                                                         {Comparison::Equal, false, true, false},
                                                         {Comparison::GreaterThanOrEqual, false, true, true},
                                                         {Comparison::GreaterThan, false, false, true}}) {
        EXPECT_EQ(Compare(2, comparator, 3), below) << enumName(comparator);
        EXPECT_EQ(Compare(3, comparator, 3), same) << enumName(comparator);
        EXPECT_EQ(Compare(4, comparator, 3), above) << enumName(comparator);
    }
    EXPECT_THROW(Compare(1, Comparison(5), 1), Error);
}
