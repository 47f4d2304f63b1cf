/*
 * Checks that a LocID is a hash of its key, which ends at the first null character, and that JSON
 * accepts either form.
 */
#include "core/text/LocID.h"

#include <gtest/gtest.h>

TEST(LocID, IsTheHashOfAKey) {
    EXPECT_EQ(LocID("").locId, 371857150);
    EXPECT_EQ(LocID("abc").locId, 1099313834);
    EXPECT_EQ(LocID(std::string_view("abc\0d", 5)), LocID("abc"));

    LocID id;
    // A JSON string is hashed as a key, while a number is taken as the id itself, so written ids
    // can be read back.
    EXPECT_TRUE(fromJson(id, "\"abc\"", {"id"}));
    EXPECT_EQ(toJson(id).write(), "1099313834");
    EXPECT_TRUE(fromJson(id, "-5", {"id"}));
    EXPECT_EQ(id, LocID(-5));
    EXPECT_TRUE(fromJson(id, "\"\"", {"id"}));
    EXPECT_FALSE(id);
}
