#pragma once
#include <cstddef>
#include <cstdint>
#include <map>
#include <vector>

struct Model;

// Finds out how much of the light from around reaches each vertex of a resting model past its other parts. Light that
// the ground keeps off is taken away only when drawing. Models that differ only in colour share the result.
class Occlusion {
public:
    void bake(Model& model);

private:
    std::map<size_t, std::vector<uint8_t>> _baked;  // by the model's shape
};
