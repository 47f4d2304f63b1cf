#pragma once
#include "presentation/assets/DynamicMonoManager.h"

// A flat shadow that can hang from another object for a while. ReturnCard hangs it back where it belongs.
class VisualShadowCard : public DynamicMonoManager {
public:
    Ref<SceneObject> OriginalParent;
    void ReturnCard();

protected:
    void Awake() override;
};
