#include <gtest/gtest.h>

#include "abilities/displays/DisplaySettings.h"
#include "backend/remoteconfig/ScriptableObjectChangeTracker.h"
#include "collections/api/MetaWumbleSettings.h"
#include "engine/math/curve.h"
#include "events/api/LTESettings.h"
#include "events/lte/GlobalLTESettings.h"
#include "level/layout/LevelLayout.h"
#include "rewards/api/RewardData.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"
#include "support/orders.h"

ENUM(TunedMoods, Calm, Keen, Wild)
struct TunedPart {
    int Size = 0;
    FIELDS(Size)
};
struct TunedBase : AssetObject {
protected:
    int _hidden = 1;
};
CONTENT(TunedBase, _hidden)
struct Tuned : TunedBase {
    int Count = 1, Doubled = 0;
    float Rate = 1;
    bool On = false;
    std::string Name;
    TunedMoods Mood{};
    std::vector<int> Numbers{1, 2};
    std::vector<TunedPart> Parts;
    std::optional<TunedPart> Spare;
    std::map<TunedMoods, int> ByMood;
    Vec3 Place;
    Curve Rise;
    RewardHolder Prize{std::make_shared<RewardCurrency>(CurrencyTypes::Gem, 5)};
    Asset<Tuned> Next;
    std::vector<Asset<Tuned>> Others;
    void Loaded(const Json&, FieldReader&) override { Doubled = 2 * Count; }
};
CONTENT(Tuned, BASE(TunedBase), Count, Doubled, Rate, On, Name, Mood, Numbers, Parts, Spare, ByMood, Place, Rise, Prize,
        Next, Others)
struct TunedMark {
    int Mark = 0;
};
struct TunedFurther : TunedMark, Tuned {};
CONTENT(TunedFurther, BASE(Tuned))

// Expands the abbreviations k, v and n to "Key", "Value" and "NestedChanges".
static std::string changesOf(std::string text) {
    for (const auto& [brief, name] :
         {std::pair("k:", "\"Key\":"), {"v:", "\"Value\":"}, {"n:", "\"NestedChanges\":"}}) {
        for (size_t at; (at = text.find(brief)) != text.npos;) text.replace(at, 2, name);
    }
    return text;
}

// Runs the check that reports errors to operators. Returns a text that says whether it found errors, and whether all
// were reported with their line number.
static std::string mistakesIn(std::string text) {
    const Json document = jsonOf(changesOf(std::move(text)));
    bool areInLine = true;
    const LogListener listener([&](const LogEntry& entry) { areInLine &= entry.text.starts_with("orders.json:3: "); });
    FieldReader mistakes("orders.json");
    CheckChanges(document, mistakes);
    if (!areInLine) return "some without their line";
    return mistakes.errors ? "all in line 3" : "none";
}

TEST(RemoteChanges, ReachAnyField) {
    struct Case {
        const char *entries, *field, *value, *error = "";
    };
    for (const Case& each :
         {Case{R"({k:"Count", v:7})", "Doubled", "14"},
          {R"({k:"_hidden", v:"3"})", "_hidden", "3"},
          {R"({k:"Count", v:2.5})", "Count", "2"},
          {R"({k:"Count", v:null})", "Count", "0"},
          {R"({k:"Count", v:"many"})", "Count", "1", "Failed to convert value 'many' to type 'int' for field 'Count'"},
          {R"({k:"Count", v:1e12})", "Count", "1", "Failed to convert"},
          {R"({k:"Nope", v:1}, {k:"Rate", v:"0.5"})", "Rate", "0.5", "Field 'Nope' not found in Tuned"},
          {R"({k:"On", v:"True"})", "On", "true"},
          {R"({k:"Name", v:5})", "Name", R"("5")"},
          {R"({k:"Numbers", v:5})", "Numbers", "[1,2]", "Failed to convert"},
          {R"({k:"On", v:"maybe"})", "On", "false", "Failed to convert"},
          {R"({k:"Mood", v:2})", "Mood", R"("Wild")"},
          {R"({k:"Mood", v:"Wild"})", "Mood", R"("Calm")", "Failed to convert"},
          {R"({k:"Numbers", n:[{k:"3", v:9}, {k:"first", v:5}]})", "Numbers", "[5,2,0,9]"},
          {R"({k:"Numbers", n:[{k:"-1", v:9}, {k:"10000", v:9}, {k:"99999999999", v:9}]})", "Numbers", "[1,2]",
           "Invalid list index"},
          {R"({k:"Parts", n:[{k:"1", n:[{k:"Size", v:4}]}]})", "Parts", R"([{"Size":0},{"Size":4}])"},
          {R"({k:"Spare", n:[{k:"Size", v:4}]})", "Spare", "null", "Failed to get nested object value"},
          {R"({k:"Count", n:[]})", "Count", "1", "Cannot apply nested changes"},
          {R"({k:"Numbers", n:{k:"0", v:9}})", "Numbers", "[1,2]", "The nested changes of field 'Numbers' are no list"},
          {R"({k:"ByMood", n:[{k:"Keen", v:4}]})", "ByMood", R"({"Keen":4})"},
          {R"({k:"ByMood", n:[{k:"Keener", v:4}]})", "ByMood", "{}", "Field 'Keener' not found"},
          {R"({k:"Place", n:[{k:"y", v:4}]})", "Place", "[0.0,4.0,0.0]"},
          {R"({k:"Prize", n:[{k:"RewardData", n:[{k:"Amount", v:"7"}]}]})", "Prize",
           R"({"RewardType":"DirectCurrency","RewardData":{"CurrencyType":"Gem","Amount":7.0}})"},
          {R"({k:"Prize", n:[{k:"RewardType", v:6}, {k:"RewardData", n:[{k:"ChestType", v:2}]}]})", "Prize",
           R"({"RewardType":"Chest","RewardData":{"ChestType":"Iron","Amount":1}})"},
          {R"({k:"Prize", n:[{k:"RewardType", v:99}]})", "Prize",
           R"({"RewardType":"DirectCurrency","RewardData":{"CurrencyType":"Gem","Amount":5.0}})", "Failed to convert"},
          {R"({k:"Prize", n:[{k:"RewardType", v:"Crad"}]})", "Prize",
           R"({"RewardType":"DirectCurrency","RewardData":{"CurrencyType":"Gem","Amount":5.0}})", "Failed to convert"},
          {R"({k:"Next", v:"A"})", "Next", R"("A")"},
          {R"({k:"Next", v:"null"})", "Next", R"("")"},
          {R"({k:"Next", v:"C"})", "Next", R"("B")", "Scriptable C could not be found"},
          {R"({k:"Next", v:"D"})", "Next", R"("B")", "Scriptable D is no Tuned"},
          {R"({k:"Next", v:"E"})", "Next", R"("E")"},
          {R"({k:"Next", v:"F"})", "Next", R"("folder/F")"},
          {R"({k:"Next", v:1})", "Next", R"("B")", "Failed to apply reference change"},
          {R"({k:"Next", n:[{k:"Next", v:"A"}, {k:"Next", n:[{k:"Count", v:4}]}]})", "Doubled", "8"},
          {R"({k:"Others", n:[{k:"1", v:"A"}, {k:"2", v:"A"}]})", "Others", R"(["B","A"])", "Invalid list index '2'"},
          {R"({k:"Others", n:[{k:"1", v:"F"}]})", "Others", R"(["B","folder/F"])"},
          {R"({k:"Others", n:[{k:"1", n:[{k:"Count", v:4}]}]})", "Others", R"(["B","B"])", "can only be replaced"},
          {R"({k:"Others", n:[{k:"1", v:"D"}]})", "Others", R"(["B","B"])", "Scriptable D is no Tuned"},
          {R"({k:"RemakeList_Others", n:[{v:"A"}, {v:null}, {v:"B"}, {v:"A"}]})", "Others", R"(["A","B","A"])"},
          {R"({k:"RemakeList_Others", n:[{v:"F"}, {v:"A"}]})", "Others", R"(["folder/F","A"])"},
          {R"({k:"RemakeList_Others", n:[{v:"A"}, {v:"C"}, {v:"B"}]})", "Others", R"(["B","B"])", "Scriptable C"},
          {R"({k:"RemakeList_Others", n:[{v:"A"}, {"value":"B"}]})", "Others", R"(["B","B"])", "stays as it was"},
          {R"({k:"RemakeList_Others", n:[]})", "Others", R"(["B","B"])", "stays as it was"},
          {R"({k:"Count", "value":7})", "Count", "1", "is no change"},
          {R"({k:"Count"})", "Count", "1", "is no change"},
          {R"({k:"Count", v:7, "Note":"x"})", "Count", "1", "is no change"},
          {R"({k:"Rise", n:[{k:"keys", n:[{k:"1", n:[{k:"value", v:5}]}]}, {k:"Count", v:2}]})", "Rise",
           "[[0.0,0.0],[1.0,5.0]]"},
          {R"({k:"Rise", n:[{k:"keys", n:[{k:"0", n:[{k:"time", v:5}]}]}]})", "Rise",
           "[[1.0,1.0],[2.0,2.0],[5.0,0.0]]"},
          {R"({k:"Rise", n:[{k:"key", n:[]}]})", "Rise", "[[0.0,0.0],[1.0,1.0],[2.0,2.0]]", "Field 'key' not found"},
          {R"({k:"Rise", n:[{k:"Count", v:10001}]})", "Rise", "[[0.0,0.0],[1.0,1.0],[2.0,2.0]]", "Invalid count"}}) {
        Game game;
        const ContentFolder content(
            {{"A.json", R"({"type": "Tuned", "Next": "B", "Others": ["B", "B"], "Rise": [[0, 0], [1, 1], [2, 2]]})"},
             {"B.json", R"({"type": "Tuned"})"},
             {"D.json", R"({"type": "TunedBase"})"},
             {"E.json", R"({"type": "TunedFurther"})"},
             {"folder/F.json", R"({"type": "Tuned"})"}});
        const auto write = [] {
            return writeFields(ContentClass::find("Tuned")->type(), Asset<Tuned>("A").get(), true);
        };
        const Json before = write();
        EXPECT_EQ(mistakesIn(format("{{\n\n\"A\": [{}]}}", each.entries)), *each.error ? "all in line 3" : "none")
            << each.entries;
        EXPECT_EQ(write(), before) << "a check changes nothing";

        LogRecorder log;
        ApplyChangesFromJson(changesOf(format(R"({{"Unknown": [], "A": [{}]}})", each.entries)));
        CompleteChangedAssets();
        const Json fields = write();
        EXPECT_EQ(fields[each.field].write(), each.value) << each.entries;
        EXPECT_TRUE(*each.error ? log.has(each.error) : log.text().empty()) << each.entries << " logged " << log.text();
    }
}

TEST(RemoteChanges, AreAList) {
    Game game;
    const ContentFolder content({{"A.json", R"({"type": "Tuned"})"}});
    LogRecorder log;
    ApplyChangesFromJson(changesOf(R"({"A": {k:"Count", v:5}})"));
    EXPECT_EQ(Asset<Tuned>("A")->Count, 1);
    EXPECT_TRUE(log.has("The changes for A are no list"));
    EXPECT_FALSE(log.has("Applied changes for A"));
}

TEST(RemoteChanges, NeedMoreOfANameThatIsNotUnique) {
    Game game;
    const ContentFolder content({{"x/A.json", R"({"type": "Tuned"})"}, {"y/A.json", R"({"type": "Tuned"})"}});
    LogRecorder log;
    ApplyChangesFromJson(changesOf(
        R"({"A": [{k:"Count", v:5}], "y/A": [{k:"Rise", n:[{k:"preWrapMode", v:2}, {k:"postWrapMode", v:4}]}]})"));
    EXPECT_TRUE(log.has("ScriptableObjects Duplicate: A"));
    EXPECT_EQ(Asset<Tuned>("x/A")->Count + Asset<Tuned>("y/A")->Count, 2);
    EXPECT_EQ(Asset<Tuned>("y/A")->Rise.preWrapMode, WrapMode::Loop);
    EXPECT_EQ(Asset<Tuned>("y/A")->Rise.postWrapMode, WrapMode::PingPong);
}

// Remote changes can address the assets in a Wumble's or event's folder. Entries that the folder adds to a shared list,
// such as the event calendar, are addressed through that list.
TEST(RemoteChanges, ReachWhatSaysAllAboutItselfInAFolder) {
    Game game;
    LogRecorder log;
    ApplyChangesFromJson(changesOf(R"({"Brulo": [{k:"UnlockLevel", v:9}], "SorbetEvent": [{k:"DurationInHours", v:5}],
        "Flyouts": [{k:"Allocations", n:[{k:"0", n:[{k:"Offset", n:[{k:"y", v:8}]}]}]}],
        "GlobalLTESettings": [{k:"HoursPerTurn", v:10},
                              {k:"AllCalendarData", n:[{k:"1", n:[{k:"repeatEveryHours", v:7}]}]}]})"));
    CompleteChangedAssets();
    EXPECT_EQ(log.text(), "");
    EXPECT_EQ(Asset<MetaWumbleData>("wumbles/Brulo/Brulo")->UnlockLevel, 9);
    EXPECT_EQ(Asset<LTESettings>("events/Sorbet/SorbetEvent")->DurationInHours, 5);
    EXPECT_EQ(Asset<BasicFlyoutSettings>("settings/abilities/Flyouts")->Allocations[0].Offset.y, 8);
    const auto& events = *Asset<GlobalLTESettings>("settings/events/GlobalLTESettings");
    const std::vector<LTECalendarData> calendar = events.Calendar();
    EXPECT_EQ(calendar[1].LTEID, "Sorbet");
    EXPECT_EQ(calendar[1].repeatEveryHours, 7);
    EXPECT_EQ(calendar[0].repeatEveryHours, 10 * int(calendar.size())) << "as the others take turns";
}

// After a change, an asset recalculates the data that it derives from its fields. This must not duplicate a level's
// objects.
TEST(RemoteChanges, LeaveALevelItsObjects) {
    Game game;
    const std::string level = ContentFiles::addresses("levels/main/").at(1);
    const int objects = Asset<LevelLayout>(level)->GetTotalObjectCount();
    ApplyChangesFromJson(changesOf(format(R"({{"{}": [{{k:"LevelVersion", v:9}}]}})", level)));
    CompleteChangedAssets();
    EXPECT_EQ(Asset<LevelLayout>(level)->LevelVersion, 9);
    EXPECT_EQ(Asset<LevelLayout>(level)->GetTotalObjectCount(), objects);
}

// A campaign's plan defines the map symbols and the difficulty of its levels.
TEST(RemoteChanges, OfAPlanReachTheLevelsThatAreLoaded) {
    const std::string levelChange =
        R"("Hill": [{k:"Legend", n:[{k:"c", n:[{k:"Obstacle", n:[{k:"LevelIndex", v:3}]}]}]}])";
    const std::string planChange = R"("Plan": [
        {k:"Levels", n:[{k:"Hill", n:[{k:"Gates", n:[{k:"0", v:7}]}]}]},
        {k:"Legend", n:[{k:"o", n:[{k:"Obstacle", n:[{k:"LevelIndex", v:5}]}]},
                        {k:"c", n:[{k:"Obstacle", n:[{k:"LevelIndex", v:5}]}]},
                        {k:"s", n:[{k:"Obstacle", n:[{k:"LevelIndex", v:5}]}]}]}])";
    const std::string laterChange = R"("Plan": [{k:"Levels", n:[{k:"Hill", n:[{k:"Gates", n:[{k:"0", v:9}]}]}]}])";
    for (const std::vector<std::string>& documents :
         {std::vector{levelChange, planChange, laterChange}, {levelChange + "," + planChange, laterChange}}) {
        Game game;
        LogRecorder log;
        const ContentFolder content{
            {"Plan.json", R"({"type": "LevelPlan", "Levels": {"Hill": {"Gates": [1]}, "Dale": {}}, "Legend": {
                "o": {"Obstacle": {}}, "c": {"Obstacle": {}}, "s": {"Obstacle": {}}, "G": {"Gate": {}}}})"},
            {"Hill.json", R"({"type": "LevelLayout", "Plan": "Plan", "Map": ["G......", "ocs...."],
                "Legend": {"s": {"Obstacle": {"LevelIndex": 2}}}})"},
            {"Dale.json", R"({"type": "LevelLayout", "Plan": "Plan", "Map": ["ocs...."]})"}};
        const auto toughnessIn = [](const char* level) {
            std::vector<int> toughness;
            for (const ObstacleGridObject& obstacle : Asset<LevelLayout>(level)->Obstacles)
                toughness.push_back(obstacle.LevelIndex);
            return toughness;
        };
        EXPECT_EQ(toughnessIn("Dale"), (std::vector{0, 0, 0}));
        for (const std::string& document : documents) ApplyChangesFromJson(changesOf("{" + document + "}"));
        CompleteChangedAssets();
        EXPECT_EQ(toughnessIn("Dale"), (std::vector{5, 5, 5}));
        EXPECT_EQ(toughnessIn("Hill"), (std::vector{5, 3, 2})) << "what a level says itself counts more";
        EXPECT_EQ(Asset<LevelLayout>("Hill")->Gates.at(0).LevelIndex, 9);
        EXPECT_EQ(log.text(), "");
    }
}
