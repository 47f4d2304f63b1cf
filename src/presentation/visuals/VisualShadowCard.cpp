#include "presentation/visuals/VisualShadowCard.h"

CONTENT(VisualShadowCard)

void VisualShadowCard::Awake() {
    DynamicMonoManager::Awake();
    OriginalParent = object().parent();
}

void VisualShadowCard::ReturnCard() {
    if (OriginalParent) object().setParent(OriginalParent.get());
}
