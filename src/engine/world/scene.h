#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/world/clip.h"
#include "engine/world/thing.h"

class World;

// What a scene file describes: it sets the world's camera, light and ground and puts its things there.
class Scene {
public:
    Scene(World& world, const std::string& path);

    // Things with a clip stand as it shows them `seconds` later than the file says.
    void animate(double seconds);
    std::vector<std::unique_ptr<Thing>> things;

private:
    struct Moving {
        Thing* thing;
        const Clip* clip;
        double time;
    };
    std::vector<Moving> _moving;
    std::vector<JointPose> _pose;
};
