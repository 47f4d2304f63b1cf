#include "engine/world/model_scene.h"

#include <gtest/gtest.h>

#include "engine/draw/device.h"
#include "engine/world/models/library.h"
#include "engine/world/world.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

TEST(ModelScene, NamesTheLineOfAPlaceThatIsNone) {
    const ContentFolder content{
        {"models/test.json", R"({"ball": {"nodes": [{"shape": "sphere", "radius": 0.4, "color": "#4040d0"}]}})"},
        {"Scene.json", R"({"every": 5, "things": [{"model": "ball", "places": [
            [1, 2],
            []
        ]}]})"}};
    const Device device(Device::Kind::Offscreen, 10, 10);
    ModelLibrary models;
    World world(models);
    const LogRecorder log;
    const ModelScene scene(world, "Scene");
    EXPECT_TRUE(log.has("Scene.json:3: things[0].places[1]: [] is no")) << LogRecorder::text();
}
