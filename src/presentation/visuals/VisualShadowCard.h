#pragma once
#include "presentation/assets/DynamicMonoManager.h"

// A flat shadow that can be lent to others, and goes back to where it belongs.
class VisualShadowCard : public DynamicMonoManager {
public:
    Ref<SceneObject> OriginalParent;
    void ReturnCard();

protected:
    void Awake() override;
};
