#include "events/ui/LTEHUDIndicator.h"

#include "engine/canvas/rectangle.h"
#include "engine/scene/prefab.h"

CONTENT(LTEHUDIndicator, activeIndicator, inactiveIndicator)

void LTEHUDIndicator::SetWidth(float width) { object().rectangle()->setWidth(width); }

void LTEHUDIndicator::SetIndicator(bool active) {
    activeIndicator->setActive(active);
    inactiveIndicator->setActive(!active);
}
