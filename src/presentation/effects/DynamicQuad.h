#pragma once
#include "engine/scene/scene.h"
#include "presentation/assets/Material.h"

class ModelView;

// Draws a flat band that connects two objects and follows them.
class DynamicQuad : public Component {
public:
    Ref<SceneObject> pointA, pointB;
    float width = 0.2f;
    Vec3 offsetA, offsetB;
    AssetReferenceMaterial material;

    void SetPoints(SceneObject* a, SceneObject* b);
    void SetWidth(float newWidth) { width = newWidth; }
    void SetOffsets(Vec3 a, Vec3 b);
    void SetMaterial(const AssetReferenceMaterial& newMaterial);

protected:
    void OnEnable() override;
    void Start() override;
    void Update() override;
    void OnDisable() override;

private:
    void Show();
    void Dress();
    Ref<ModelView> _band;
};
