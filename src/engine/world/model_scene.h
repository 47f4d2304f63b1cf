#pragma once
#include <memory>
#include <string_view>
#include <vector>

#include "engine/world/models/clip.h"
#include "engine/world/thing.h"

// Shows what a file of content/scenes describes. It sets a world's camera, light and ground, and the things of the file
// stand in the world as long as this object lives.
class ModelScene {
public:
    ModelScene(World& world, std::string_view address);

    // Gives each thing that has a clip the pose of the clip, `seconds` after the time that the file gives.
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
    std::vector<JointPoseOffset> _pose;
};
