#include "presentation/effects/DynamicQuad.h"

#include "engine/scene/prefab.h"
#include "engine/world/model_view.h"

CONTENT(DynamicQuad, pointA, pointB, width, offsetA, offsetB, material)

void DynamicQuad::SetPoints(SceneObject* a, SceneObject* b) {
    pointA = a;
    pointB = b;
}

void DynamicQuad::SetOffsets(Vec3 a, Vec3 b) {
    offsetA = a;
    offsetB = b;
}

void DynamicQuad::SetMaterial(const AssetReferenceMaterial& newMaterial) {
    material = newMaterial;
    Dress();
}

void DynamicQuad::Dress() {
    if (!_band) return;
    const Material* worn = material.get();
    _band->setVars(worn ? worn->Vars : Json::object());
}

void DynamicQuad::OnEnable() {
    if (_band) _band->setEnabled(true);
}

void DynamicQuad::OnDisable() {
    if (_band) _band->setEnabled(false);
}

void DynamicQuad::Start() {
    if (!pointA || !pointB) setEnabled(false);
}

void DynamicQuad::Show() {
    _band = &object().addChild("Band").add<ModelView>();
    _band->setModel("band");  // one unit wide and long, flat on the ground
    _band->setShadows(false, false);
    _band->setLively(true);
    Dress();
}

void DynamicQuad::Update() {
    if (!pointA || !pointB) return;
    if (!_band) Show();
    const Vec3 a = pointA->position() + offsetA, b = pointB->position() + offsetB, way = b - a;
    const float side =
        length(cross(normalized(way), Vec3{0, 1, 0})) > 1e-5f ? width : 0;  // a vertical band has no width
    SceneObject& band = _band->object();
    band.setPosition((a + b) / 2);
    band.setRotation(Quat::lookAt(way));
    band.setLocalScale({side, 1, length(way)});
}
