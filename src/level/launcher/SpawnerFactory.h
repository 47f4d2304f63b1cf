#pragma once
#include "engine/base/scope.h"

class ISpawnerView;
class SceneObject;
class SpawnerModel;

// Holds the launcher's model, if the level has one, and plays the model's animation when a box is launched.
class SpawnerFactory : public LivingObject {
public:
    void InitSpawnerModel(SceneObject& launcher);  // Call this once, while the level is built.

    SpawnerModel* Model() const;
    ISpawnerView* SpawnerUI() const;

private:
    Inject<Scope> _scope;
    Ref<SpawnerModel> _model;
};
