#pragma once
#include <cstddef>
#include <cstdint>
#include <map>
#include <vector>

struct Model;

// Finds out how much of the light from around reaches each vertex of a resting model past its other parts. What the
// ground takes away is added when drawing. Models that differ in colour only share the work.
class Occlusion {
public:
    void bake(Model& model);

private:
    std::map<size_t, std::vector<uint8_t>> _baked;  // by the model's shape
};
