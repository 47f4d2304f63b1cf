#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/data/json.h"
#include "engine/world/models/ambient_occlusion.h"
#include "engine/world/models/mistake_log.h"

struct Clip;
struct Model;

// Stores all models and clips from content/models, and from the Models.json files next to the content that uses them.
// Models are built on demand, and cached by name, variables and detail.
class ModelLibrary {
public:
    ModelLibrary();
    ~ModelLibrary();

    // Returns the model of this name. If there is none, logs an error and returns a violet box. `detail` scales the
    // tessellation of round shapes.
    const Model& model(std::string_view name, const Json& variables = {}, float detail = 1);
    const Clip* clip(std::string_view name) const;  // null if there is no such clip

private:
    MistakeLog _mistakes;
    AmbientOcclusion _occlusion;
    std::map<std::string, Json, std::less<>> _texts;
    std::map<std::string, Clip, std::less<>> _clips;
    std::map<std::string, std::unique_ptr<Model>, std::less<>> _models;  // by name, variables and detail
};
