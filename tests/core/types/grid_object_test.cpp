#include "core/types/GridObject.h"

#include <gtest/gtest.h>

#include "support/log_recorder.h"

TEST(GridObject, CoversItsCellsColumnByColumn) {
    GridObject object;
    object.Size = {2, 3};
    EXPECT_EQ(object.GetOccupyingGridPositions(),
              (std::vector<GridVector>{{0, 0}, {0, 1}, {0, 2}, {1, 0}, {1, 1}, {1, 2}}));
    EXPECT_EQ(object.GetObjectCenterGridPosition(), Vec3(0.5, 0, 1));
    object.IdPos = {4, 2};
    object.Size = {1, 1};
    EXPECT_EQ(object.GetOccupyingGridPositions().size(), 6);
    object.RefreshGridPositionInfo();
    EXPECT_EQ(object.GetOccupyingGridPositions(), (std::vector<GridVector>{{4, 2}}));
    EXPECT_EQ(object.GetObjectCenterGridPosition(), Vec3(4, 0, 2));
}

TEST(GridObject, IsMadeFromAPlaceInTheWorld) {
    const GridObject object({5, 0, 4.5}, {3, 1, 2});
    EXPECT_EQ(object.IdPos, GridVector(4, 4));
    EXPECT_EQ(object.Size, GridVector(3, 2));
}

TEST(GridObject, AnAbsurdSizeCoversNothing) {
    LogRecorder log;
    GridObject object;
    object.Size = {INT32_MAX, INT32_MAX};
    EXPECT_TRUE(object.GetOccupyingGridPositions().empty());
    EXPECT_TRUE(log.has("cannot cover"));
}
