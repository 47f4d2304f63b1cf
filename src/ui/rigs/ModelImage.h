#pragma once
#include "engine/world/showcase.h"

class ModelView;

// Shows a close-up of a model in a panel. The model's rig exists only while the image is visible. Derived classes set
// up the model in Dress.
class ModelImage : public ShowcaseImage {
protected:
    void OnEnable() override;
    void OnDisable() override;
    virtual void Dress(ModelView& model) = 0;

    std::string _rigPrefab;

private:
    Ref<SceneObject> _rig;
};
