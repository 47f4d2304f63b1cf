#include "core/config/ElementId.h"

#include <gtest/gtest.h>

#include <map>
#include <optional>

#include "core/config/Tag.h"
#include "engine/base/error.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

TEST(ElementId, IsReadFromText) {
    struct Case {
        const char* text;
        std::optional<int> id;
    };
    const Case cases[] = {{" 42 ", 42},       {"-7", -7},  {"+7", 7},    {"-2147483648", INT32_MIN},
                          {"2147483648", {}}, {"4.2", {}}, {"0x10", {}}, {"", {}},
                          {"+-7", {}},        {"+", {}},   {"7 7", {}}};
    for (const auto& [text, id] : cases) {
        if (id)
            EXPECT_EQ(ElementId::Parse(text), *id) << text;
        else
            EXPECT_THROW(ElementId::Parse(text), Error) << text;
    }
}

TEST(ElementId, IsABareNumberInFiles) {
    std::map<ElementId, ElementId> ids{{-1, 5}};
    EXPECT_EQ(toJson(ids).write(), R"({"-1":5})");
    EXPECT_TRUE(fromJson(ids, R"({"12": null, "13": 2147483647})", {"ids"}));
    EXPECT_EQ(ids, (std::map<ElementId, ElementId>{{12, ElementId::Null}, {13, INT32_MAX}}));
    EXPECT_FALSE(fromJson(ids, R"({"12": 2147483648})", {"ids"}));
    EXPECT_FALSE(fromJson(ids, R"({"x": 1})", {"ids"}));
}

TEST(ElementId, MayBeTheAddressOfItsAssetInContent) {
    const Game game;
    const ContentFolder content{{"tags/Fire.json", R"({"type": "Tag", "Id": 7})"}};
    const LogRecorder log;
    ElementId id;
    EXPECT_TRUE(fromJson(id, R"("tags/Fire")", {"id"}));
    EXPECT_EQ(id, ElementId(7));
    EXPECT_FALSE(fromJson(id, R"("tags/Water")", {"id"}));
}

TEST(ElementId, TwoFitIntoOneNumber) {
    for (const auto& [left, right] : {std::pair{1, -1}, {-1, 1}, {INT32_MIN, INT32_MAX}, {0, 0}}) {
        const int64_t combined = Combine(left, right);
        EXPECT_EQ(combined >> 32, left);
        ElementId a, b;
        Separate(combined, a, b);
        EXPECT_EQ(a, ElementId(left));
        EXPECT_EQ(b, ElementId(right));
    }
}
