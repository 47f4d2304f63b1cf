#pragma once
#include <memory>
#include <string_view>
#include <vector>

#include "engine/world/models/clip.h"
#include "engine/world/thing.h"

// What a file of content/scenes describes: it sets a world's camera, light and ground, and its things stand there as
// long as it lives.
class SceneFile {
public:
    SceneFile(World& world, std::string_view address);

    // Shows the clips of all that moves, this much later than the file says.
    void animate(double seconds);
    const std::vector<std::unique_ptr<Thing>>& things() const { return _things; }

private:
    struct Moving {
        Thing* thing;
        const Clip* clip;
        double time;
    };
    std::vector<std::unique_ptr<Thing>> _things;
    std::vector<Moving> _moving;
    std::vector<JointPose> _pose;
};
