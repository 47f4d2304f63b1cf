#pragma once
#include "engine/scene/scene.h"

class DynamicMonoManager;
class Showcase;

// Owns the showcase that renders the chest model for the reward screen. The application has one instance.
class ChestRenderTextureController : public Component {
public:
    Showcase& Texture() const { return *camera; }
    void SetControllerActive(bool active) { renderParent->setActive(active); }
    void SetChestVisual(DynamicMonoManager& chestModel);
    void ResetChests();  // disables the showcase, and returns the model to its pool

protected:
    Ref<SceneObject> renderParent, chestParent;
    Ref<Showcase> camera;

private:
    Ref<DynamicMonoManager> _spawnedChestModel;
};
