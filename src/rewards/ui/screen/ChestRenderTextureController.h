#pragma once
#include "engine/scene/scene.h"

class DynamicMonoManager;
class Showcase;

// The showcase in which the chest of the reward screen stands. The application has one.
class ChestRenderTextureController : public Component {
public:
    Showcase& Texture() const { return *camera; }
    void SetControllerActive(bool active) { renderParent->setActive(active); }
    void SetChestVisual(DynamicMonoManager& chestModel);
    void ResetChests();  // switches the showcase off, and puts the model back into its pool

protected:
    Ref<SceneObject> renderParent, chestParent;
    Ref<Showcase> camera;

private:
    Ref<DynamicMonoManager> _spawnedChestModel;
};
