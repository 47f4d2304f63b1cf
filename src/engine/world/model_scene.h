#pragma once
#include <memory>
#include <string_view>
#include <vector>

#include "engine/world/models/clip.h"
#include "engine/world/thing.h"

// Loads a scene file, such as content/scenes/splash.json, into a world: sets the camera, light and ground, and adds the
// file's things. The things are removed when this object is destroyed.
class ModelScene {
public:
    ModelScene(World& world, std::string_view address);

    // Poses each thing that has a clip. `seconds` is relative to the start time in the file.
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
