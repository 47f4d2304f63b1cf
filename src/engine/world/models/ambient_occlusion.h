#pragma once
#include <cstddef>
#include <cstdint>
#include <map>
#include <vector>

struct Model;

// Bakes ambient occlusion: how much of the surrounding light reaches each vertex of a resting model, past the model's
// other parts. The shade of the ground is added only when the model is drawn. Models that differ only in colour share
// the result.
class AmbientOcclusion {
public:
    void bake(Model& model);

private:
    std::map<size_t, std::vector<uint8_t>> _baked;  // by the model's shape
};
