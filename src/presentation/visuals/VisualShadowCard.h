#pragma once
#include "presentation/assets/DynamicMonoManager.h"

// A flat shadow that can be attached to another object for a while. ReturnCard moves it back to OriginalParent.
class VisualShadowCard : public DynamicMonoManager {
public:
    Ref<SceneObject> OriginalParent;
    void ReturnCard();

protected:
    void Awake() override;
};
