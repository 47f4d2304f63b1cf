#include "ui/rigs/OwnRigImage.h"

#include "engine/scene/template.h"
#include "engine/world/model_view.h"

void OwnRigImage::OnEnable() {
    ShowcaseImage::OnEnable();
    _rig = &spawn(_rigTemplate, object().scope());
    Dress(*_rig->getBelow<ModelView>());
    setShowcase(_rig->get<Showcase>());
}

void OwnRigImage::OnDisable() {
    if (_rig) _rig->destroy();
    ShowcaseImage::OnDisable();
}
