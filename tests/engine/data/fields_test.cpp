#include "engine/data/fields.h"

#include <gtest/gtest.h>

#include <map>
#include <memory>
#include <optional>

#include "engine/math/math.h"
#include "support/log_recorder.h"

ENUM(Sweets, Candy, Cake = 5, Cookie, Last = Cookie, Flag = 1 << 4)

struct Tool {
    std::string name = "spoon";
    float weight = 0.1f;
    FIELDS("N", name, weight)
};
struct Digger {
    int64_t ticks = INT64_MAX;
    std::optional<Tool> tool;
    std::vector<Tool> bag;
    FIELDS("T", ticks, tool, bag)
};
struct Pet : Digger {
    bool active = true;
    Sweets likes = Sweets::Cake;
    std::map<Sweets, double> eaten{{Sweets::Cookie, 0.5}};
    std::shared_ptr<Tool> toy;
    Vec3 place{1, 2.5, 3};
    Color color = Color::hex(0xff8000);
    uint8_t small[2] = {7, 8};
    FIELDS(BASE(Digger), "PA", active, "L", likes, eaten, toy, place, color, small)
};

TEST(Fields, ARecordComesBackAsItWas) {
    Pet pet;
    pet.tool = Tool{"pick", 2.5};
    pet.bag.resize(2);
    pet.bag[1].name = "süß 🍬";
    const std::string text = toJson(pet).write();
    EXPECT_EQ(text,
              R"({"T":9223372036854775807,"tool":{"N":"pick","weight":2.5},"bag":[{"N":"spoon","weight":0.1},)"
              R"({"N":"süß 🍬","weight":0.1}],"PA":true,"L":5,"eaten":{"Cookie":0.5},"toy":null,"place":[1.0,2.5,3.0],)"
              R"("color":"#ff8000","small":[7,8]})");
    Pet again;
    again.toy = std::make_shared<Tool>();
    EXPECT_TRUE(fromJson(again, text, {"pet"}));
    EXPECT_EQ(toJson(again).write(), text);
    EXPECT_EQ(again.toy, nullptr);
}

TEST(Fields, MistakesAreNamedAndTheRestIsRead) {
    struct Case {
        const char *text, *message;
    };
    const Case cases[] = {
        {"{\n\"PA\": 3}", "Pet.json:2: active: expected true or false, not 3"},
        {"{\"wieght\": 3}", "Pet has no field 'wieght'"},
        {"{\"bag\": [{}, {\"wieght\": 3}]}", "bag[1]: Tool has no field 'wieght'; did you mean 'weight'?"},
        {"{\"T\": 1.5}", "ticks: expected a whole number, not 1.5"},
        {"{\"T\": 9223372036854775808}", "ticks: expected a whole number"},
        {"{\"T\": 9.25e18}", "ticks: expected a whole number"},
        {"{\"small\": [256, 1]}", "small[0]: expected a whole number from 0, not 256"},
        {"{\"small\": [1, 2, 3]}", "expected 2 elements, not 3"},
        {"{\"L\": \"Coke\"}", "Sweets has no value 'Coke'; did you mean 'Cake'?"},
        {"{\"L\": 1.5}", "likes: expected the name of a Sweets, not 1.5"},
        {"{\"PA\": \"three and a half times süüüüüüüüüüüüüüüüüüüü\"}", "üü…"},
        {"{\"eaten\": {\"Coke\": 1}}", "eaten.Coke: Sweets has no value"},
        {"{\"eaten\": {\n\"1.5\": 1}}", "Pet.json:2: eaten.1.5: expected the name of a Sweets"},
        {"{\"place\": [1, 2]}", "place: [1,2] is no Vec3"},
        {"{\"color\": \"red\"}", "color: \"red\" is no Color"},
        {"{\"bag\": {}}", "bag: expected a list"},
        {"[", "Pet.json: "},
    };
    for (const Case& each : cases) {
        LogRecorder log;
        Pet pet;
        std::string text = each.text;
        if (text.back() == '}') text.insert(text.size() - 1, ", \"toy\": {\"N\": \"ball\"}");
        EXPECT_FALSE(fromJson(pet, text, {"Pet.json"})) << each.text;
        EXPECT_TRUE(log.has(each.message)) << log.text();
        EXPECT_TRUE(!pet.toy || pet.toy->name == "ball");
        EXPECT_EQ(pet.toy == nullptr, text == "[");
    }
}

TEST(Fields, WhatIsHeldIsFilledInPlace) {
    Pet pet;
    pet.toy = std::make_shared<Tool>(Tool{"ball", 2});
    const std::shared_ptr<Tool> toy = pet.toy;
    EXPECT_TRUE(fromJson(pet, R"({"toy": {"weight": 3}, "tool": {"weight": 4}})", {"pet"}));
    EXPECT_EQ(toy->name, "ball");
    EXPECT_EQ(toy->weight, 3);

    LogRecorder log;
    pet.tool.reset();
    EXPECT_FALSE(fromJson(pet, R"({"tool": 5})", {"pet"}));
    EXPECT_FALSE(pet.tool);
    EXPECT_FALSE(fromJson(pet, R"({"tool": {"N": 5, "weight": 4}})", {"pet"}));
    EXPECT_EQ(pet.tool->weight, 4);
}

TEST(Fields, ASaveMayHoldWhatIsNoLongerKnown) {
    Pet pet;
    EXPECT_TRUE(fromJson(pet, R"({"old": [1], "PA": null, "T": 3})", {"save", false}));
    EXPECT_TRUE(pet.active);
    EXPECT_EQ(pet.ticks, 3);
}

TEST(Fields, AreSetByPath) {
    Pet pet;
    pet.bag.resize(2);
    struct Case {
        const char *path, *text;
        bool works;
    };
    for (const Case& each : {Case{"active", "false", true},
                             {"likes", "Cookie", true},
                             {"bag.1.name", "12", true},
                             {"bag.2.name", "x", false},
                             {"tool.name", "x", false},
                             {"PA.x", "1", false},
                             {"nothing", "1", false},
                             {"ticks", "many", false}}) {
        EXPECT_EQ(setField(pet, each.path, each.text), each.works) << each.path;
    }
    EXPECT_FALSE(pet.active);
    EXPECT_EQ(pet.likes, Sweets::Cookie);
    EXPECT_EQ(pet.bag[1].name, "12");
    EXPECT_NE(dump(pet).find("\"likes\": \"Cookie\""), std::string::npos);
}

TEST(Fields, EnumerationsKnowTheirNames) {
    EXPECT_EQ(enumName(Sweets::Flag), "Flag");
    EXPECT_EQ(enumName(Sweets(99)), "99");
    Sweets sweets;
    EXPECT_TRUE(enumFrom("Last", sweets));
    EXPECT_EQ(sweets, Sweets::Cookie);
    EXPECT_FALSE(enumFrom("Salt", sweets));
}
