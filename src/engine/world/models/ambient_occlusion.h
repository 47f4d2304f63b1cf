#pragma once
#include <cstddef>
#include <cstdint>
#include <map>
#include <vector>

struct Model;

// Bakes the ambient occlusion of each vertex, for a model in its rest pose. Occlusion by the ground is added later, by
// the shader. Models that differ only in colour share the result.
class AmbientOcclusion {
public:
    void bake(Model& model);

private:
    std::map<size_t, std::vector<uint8_t>> _baked;  // by a hash of the model's shape and occlusion strength
};
