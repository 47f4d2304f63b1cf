#include "engine/data/json.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

static Json parsed(std::string_view text) {
    Json result;
    std::string error;
    EXPECT_TRUE(Json::parse(text, result, error)) << text << "\n" << error;
    return result;
}

TEST(Json, WritesBackWhatItRead) {
    const struct {
        const char* text;
        const char* written;
    } cases[] = {
        {"null", "null"},
        {" [ true , false ] ", "[true,false]"},
        {"9223372036854775807", "9223372036854775807"},
        {"-9223372036854775808", "-9223372036854775808"},
        {"18446744073709551615", "18446744073709551615"},
        {"18446744073709551616", "18446744073709551616.0"},
        {"[0, -0, 0.0, -0.0]", "[0,-0.0,0.0,-0.0]"},
        {"[0.1, 1.0, 1e3, 5e-324, 1.7976931348623157E+308]", "[0.1,1.0,1000.0,5e-324,1.7976931348623157e+308]"},
        {R"({"b": {}, "a": []})", R"({"b":{},"a":[]})"},
        {R"("\"\\\/\b\f\n\r\t\u001f")", R"("\"\\/\b\f\n\r\t\u001f")"},
        {R"("\u0041\u00e9\u20AC\ud83d\ude00")", "\"Aé€😀\""},
        {"\xEF\xBB\xBF// a mark, then a remark\n{/* x\n */\"a\"//\n:1}//", R"({"a":1})"},
    };
    for (const auto& c : cases) EXPECT_EQ(parsed(c.text).write(), c.written) << c.text;
}

TEST(Json, NamesTheFirstMistake) {
    const std::string deep(201, '[');
    const struct {
        std::string text;
        const char* error;
    } cases[] = {
        {"", "line 1, column 1: expected a value, but the text ends"},
        {"{\"a\": 1,\n \"b\" 2}", "line 2, column 6: expected ':' after the name"},
        {"{\"é\": nul}", "line 1, column 7: expected a value"},
        {"{\"a\": 1,}", "line 1, column 9: expected a name in quotes"},
        {"[1 2]", "line 1, column 4: expected ',' or ']'"},
        {"[1] 2", "line 1, column 5: expected the end of the text"},
        {"{\"a\": 1,\n\"a\": 2}", "line 2, column 1: the name \"a\" repeats"},
        {"\"abc", "line 1, column 1: this text has no closing quote"},
        {"\"abc\n\"", "line 1, column 1: this text has no closing quote"},
        {"\"a\tb\"", "line 1, column 3: a control character must be escaped"},
        {"\"a\\x\"", "line 1, column 3: unknown escape"},
        {"\"\\u12g4\"", "line 1, column 2: expected four hexadecimal digits"},
        {"\"\\ud83d!\"", "line 1, column 2: half of a character"},
        {"\"\\ude00\"", "line 1, column 2: half of a character"},
        {"\"\xC0\xAF\"", "line 1, column 2: this is no UTF-8"},
        {"\"\xED\xA0\x80\"", "line 1, column 2: this is no UTF-8"},
        {"012", "line 1, column 1: a number must not begin with 0"},
        {"1.", "line 1, column 3: expected a digit"},
        {"-", "line 1, column 1: expected a digit"},
        {"1e999", "line 1, column 1: this number is out of range"},
        {"/* 1", "line 1, column 1: this comment has no end"},
        {deep, "line 1, column 201: nested too deeply"},
    };
    for (const auto& c : cases) {
        Json result = 7;
        std::string error;
        EXPECT_FALSE(Json::parse(c.text, result, error)) << c.text;
        EXPECT_EQ(error, c.error) << c.text;
        EXPECT_EQ(result, Json(7)) << c.text;
    }
}

TEST(Json, FindsARepeatedNameAmongMany) {
    std::string text = "{";
    for (int i = 0; i < 1000; ++i) text += "\"name" + std::to_string(i) + "\": 0,\n";
    EXPECT_EQ(parsed(text + "\"last\": 0}").size(), 1001u);
    Json result;
    std::string error;
    EXPECT_FALSE(Json::parse(text + "\"name500\": 0}", result, error));
    EXPECT_EQ(error, "line 1001, column 1: the name \"name500\" repeats");
}

TEST(Json, KnowsTheLineOfEachValue) {
    const Json json = parsed("{\n\"a\": [1,\n  /*\n*/ {\"b\":\n2}],\n\"c\": 3}");
    EXPECT_EQ(json.line(), 1);
    EXPECT_EQ(json["a"][0].line(), 2);
    EXPECT_EQ(json["a"][1]["b"].line(), 5);
    EXPECT_EQ(json["c"].line(), 6);
}

TEST(Json, ConvertsNumbersOnlyWhereTheyFit) {
    const struct {
        Json json;
        int64_t integer;
        uint64_t natural;
        double real;
    } cases[] = {
        {-3, -3, 77, -3},
        {3.0, 3, 3, 3},
        {3.5, 77, 77, 3.5},
        {UINT64_MAX, 77, UINT64_MAX, 0x1p64},
        {0x1p63, 77, uint64_t(1) << 63, 0x1p63},
        {0x1p64, 77, 77, 0x1p64},
        {-0x1p63, INT64_MIN, 77, -0x1p63},
        {"3", 77, 77, 77},
        {true, 77, 77, 77},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(c.json.asInteger(77), c.integer) << c.json.write();
        EXPECT_EQ(c.json.asUnsigned(77), c.natural) << c.json.write();
        EXPECT_EQ(c.json.asReal(77), c.real) << c.json.write();
    }
}

TEST(Json, WhatItWritesCanAlwaysBeReadAgain) {
    Json json;
    json.set("cut off", "Zo\xC3");
    json.set("not finite", std::numeric_limits<double>::infinity());
    json.set("bytes", "a\xFF\x7F" + std::string(1, '\0'));
    EXPECT_EQ(json.write(), "{\"cut off\":\"Zo\uFFFD\",\"not finite\":null,\"bytes\":\"a\uFFFD\x7F\\u0000\"}");
    EXPECT_EQ(parsed(json.write()).size(), 3u);
}

TEST(Json, IndentsOneMemberALine) {
    EXPECT_EQ(parsed(R"({"a":[1,{"b":2}],"c":{},"d":[]})").write(2),
              "{\n  \"a\": [\n    1,\n    {\n      \"b\": 2\n    }\n  ],\n  \"c\": {},\n  \"d\": []\n}");
}

TEST(Json, ComparesContentNotOrder) {
    EXPECT_EQ(parsed(R"({"a":1,"b":[2]})"), parsed("{\"b\":[2],\n\"a\":1}"));
    EXPECT_FALSE(parsed("1") == parsed("1.0"));
    EXPECT_FALSE(parsed(R"({"a":1,"b":2})") == parsed(R"({"a":1,"c":2})"));
}

TEST(Json, IsEditedInPlace) {
    Json json = parsed(R"({"a":1,"b":2})");
    Json copy = json;
    json.set("a", json);  // a copy of itself
    EXPECT_TRUE(json.remove("b"));
    EXPECT_FALSE(json.remove("b"));
    json.set("list", Json::list()).add("x");
    EXPECT_EQ(json.write(), R"({"a":{"a":1,"b":2},"list":["x"]})");
    EXPECT_EQ(copy.write(), R"({"a":1,"b":2})");
    EXPECT_TRUE(json["missing"]["too"][5].isNull());
}
