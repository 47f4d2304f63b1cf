#include "ui/widgets/AdjustPreferedWidthForIPad.h"

#include "engine/scene/prefab.h"

CONTENT(AdjustPreferedWidthForIPad, LayoutElement, SetWidth, PreferredWidth, SetScale, PreferredScale, ScaleTarget)

void AdjustPreferedWidthForIPad::ApplyChanges() {
    if (SetWidth && LayoutElement) LayoutElement->setWidth(PreferredWidth);
    if (SetScale && ScaleTarget) ScaleTarget->object().setLocalScale({PreferredScale, PreferredScale, PreferredScale});
}
