#include "level/buildings/IncomeGeneratorVisualStates.h"

#include "engine/scene/prefab.h"
#include "level/buildings/IncomeGeneratorBoostEffect.h"
#include "level/buildings/IncomeResourceVisuals.h"
#include "presentation/assets/AddressableFactory.h"

CONTENT(IncomeGeneratorVisualStates, VisualStates, resourceAdvertiserParentObj, resourceCollectorParentObj,
        incomeGeneratorBoostEffect)

void IncomeGeneratorVisualStates::SetVisualState(IncomeGeneratorStates state, bool playTransition, GridVector idPos) {
    if (incomeGeneratorBoostEffect) incomeGeneratorBoostEffect->SetIncomeGeneratorState(state, idPos);
    for (const auto& look : VisualStates) look.Show(state, playTransition);
}

void IncomeGeneratorVisualStates::SetJubble(const ResourceVisualInfo& sweets) {
    const auto show = [](Ref<DynamicMonoManager>& shown, const AssetReference& look, SceneObject* parent) {
        AddressableFactory::ReturnPooledAsset(shown.get(), true);
        shown = {};
        if (parent) shown = AddressableFactory::AttachPooledAsset(look.Address, *parent);
    };
    show(_advertiserJubble, sweets.FactoryJubble, resourceAdvertiserParentObj.get());
    show(_collectorJubble, sweets.FactoryBox, resourceCollectorParentObj.get());
}

Vec3 IncomeGeneratorVisualStates::GetJubblePosition() const {
    return (resourceAdvertiserParentObj ? *resourceAdvertiserParentObj : object()).position();
}
