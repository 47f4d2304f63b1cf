#include "ui/rigs/ModelImage.h"

#include "engine/base/need.h"
#include "engine/scene/prefab.h"
#include "engine/world/model_view.h"

void ModelImage::OnEnable() {
    ShowcaseImage::OnEnable();
    _rig = &spawn(_rigPrefab, object().scope());
    Dress(need(_rig->getBelow<ModelView>()));
    setShowcase(_rig->get<Showcase>());
}

void ModelImage::OnDisable() {
    if (_rig) _rig->destroy();
    ShowcaseImage::OnDisable();
}
