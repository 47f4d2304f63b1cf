#pragma once
#include <map>

#include "engine/world/models/model.h"
#include "engine/world/models/node.h"

using ModelTexts = std::map<std::string, Json, std::less<>>;

// Makes a model from its text, with the wanted variables in place of its own. `detail` scales the steps of round
// shapes. Whatever cannot be made is logged, and a violet box stands in.
Model buildModel(const ModelTexts& texts, std::string_view name, const Json& variables, float detail,
                 MistakeLog& mistakes);
