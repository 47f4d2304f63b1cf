#pragma once
#include <map>

#include "engine/world/models/model.h"
#include "engine/world/models/node.h"

using ModelTexts = std::map<std::string, Json, std::less<>>;

// Builds a model from its JSON text. `variables` override the model's own, and `detail` scales the tessellation of
// round shapes. Errors are logged, and a violet box replaces a model that cannot be built.
Model buildModel(const ModelTexts& texts, std::string_view name, const Json& variables, float detail,
                 MistakeLog& mistakes);
