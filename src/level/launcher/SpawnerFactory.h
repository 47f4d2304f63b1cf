#pragma once
#include "engine/base/scope.h"

class ISpawnerView;
class SceneObject;
class SpawnerModel;

// Holds the launcher's place in the scene, for a level that has one, and lets it shoot with each new box.
class SpawnerFactory : public Living {
public:
    void InitSpawnerModel(SceneObject& launcher);  // Call this once, while the level is built.

    SpawnerModel* Model() const;
    ISpawnerView* SpawnerUI() const;

private:
    Inject<Scope> _scope;
    Ref<SpawnerModel> _model;
};
