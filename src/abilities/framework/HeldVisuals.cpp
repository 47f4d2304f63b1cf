#include "abilities/framework/HeldVisuals.h"

#include "engine/world/model_view.h"

HeldVisuals::~HeldVisuals() {
    if (_material) AddressableFactory::ReleaseAddressable(_material);
}

void HeldVisuals::SetInFront(bool inFront) {
    for (ModelView* model : Visual->object().allBelow<ModelView>()) model->setInFront(inFront);
}
