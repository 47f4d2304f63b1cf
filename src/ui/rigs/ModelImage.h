#pragma once
#include "engine/world/showcase.h"

class ModelView;

// Shows a model close up in a panel, in a rig of its own that exists for as long as the image is seen. Derived classes
// dress the model.
class ModelImage : public ShowcaseImage {
protected:
    void OnEnable() override;
    void OnDisable() override;
    virtual void Dress(ModelView& model) = 0;

    std::string _rigPrefab;

private:
    Ref<SceneObject> _rig;
};
