#include "core/util/PlatformFlags.h"
#include "engine/scene/scene.h"

// Deactivates its object on the given platforms.
struct DestroyForPlatforms : Component {
    PlatformFlags destroyOnPlatforms;

    void OnEnable() override {
        if (destroyOnPlatforms & CurrentPlatform) object().setActive(false);
    }
};
CONTENT(DestroyForPlatforms, destroyOnPlatforms)
