#include <algorithm>

#include "core/maker/EnvironmentSettings.h"
#include "engine/base/log.h"
#include "engine/scene/scene.h"

// Destroys its object in the listed environments, so that all environments can share one scene.
struct DestroyForEnvironment : Component {
    std::vector<std::string> destroyForEnvironments;

    void OnEnable() override {
        if (!EnvironmentSettings::EnsureInstance()) {
            logError("Unable to load environment settings to test for object removal");
            return;
        }
        if (std::ranges::count(destroyForEnvironments, EnvironmentSettings::Name())) object().destroy();
    }
};
CONTENT(DestroyForEnvironment, destroyForEnvironments)
