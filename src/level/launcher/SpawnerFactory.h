#pragma once
#include "engine/base/scope.h"

class ISpawnerView;
class SceneObject;
class SpawnerModel;

// Holds the model of the launcher, if the level has one, and lets the launcher shoot with each new box.
class SpawnerFactory : public LivingObject {
public:
    void InitSpawnerModel(SceneObject& launcher);  // Call this once, while the level is built.

    SpawnerModel* Model() const;
    ISpawnerView* SpawnerUI() const;

private:
    Inject<Scope> _scope;
    Ref<SpawnerModel> _model;
};
