#pragma once
#include <vector>

struct Model;
struct Matrix;

// Finds out how much of the light from around reaches each vertex past the model's other parts, with the joints at
// these places. What the ground takes away is added when drawing.
void bakeOcclusion(Model& model, const std::vector<Matrix>& places);
