#pragma once
#include "presentation/assets/DynamicMonoManager.h"

// A flat shadow that another object can borrow as its child. ReturnCard gives the shadow back to OriginalParent.
class VisualShadowCard : public DynamicMonoManager {
public:
    Ref<SceneObject> OriginalParent;
    void ReturnCard();

protected:
    void Awake() override;
};
