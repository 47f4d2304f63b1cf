#include "core/util/PlatformFlags.h"
#include "engine/scene/scene.h"

// Switches its object off on some platforms.
struct DestroyForPlatforms : Component {
    PlatformFlags destroyOnPlatforms;

    void OnEnable() override {
        if (destroyOnPlatforms & CurrentPlatform) object().setActive(false);
    }
};
CONTENT(DestroyForPlatforms, destroyOnPlatforms)
