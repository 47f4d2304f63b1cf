#include "engine/draw/pixel_region.h"

#include <gtest/gtest.h>

TEST(PixelRegion, IsListedInRectanglesThatCoverItOnce) {
    static constexpr int width = 250, height = 190;  // not multiples of the size of the region's squares
    PixelRegion region, more;
    region.clear(width, height);
    more.clear(width, height);
    const Rect added[] = {{3.5f, 4, 30, 20}, {20, 10, 90, 60}, {200, 100, 80, 300}, {-50, 150, 60, 10}, {400, 0, 9, 9}};
    for (const Rect& each : added) (each.x > 100 ? more : region).add(each);
    region.add(more);
    std::vector<Rect> areas;
    region.list(areas);
    EXPECT_LT(areas.size(), 10u);
    int covered = 0;
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const Vec2 middle{float(x) + 0.5f, float(y) + 0.5f};
            int times = 0, wanted = 0;
            for (const Rect& area : areas) times += area.contains(middle);
            for (const Rect& each : added) wanted += each.contains(middle);
            ASSERT_LE(times, 1) << x << " " << y;
            ASSERT_GE(times, wanted > 0) << x << " " << y;
            covered += times;
        }
    }
    EXPECT_LT(covered, 17000) << "of 47,500: it keeps close to what was added";
}
