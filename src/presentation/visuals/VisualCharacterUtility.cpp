#include "presentation/visuals/VisualCharacterUtility.h"

#include <memory>

#include "engine/base/log.h"
#include "engine/world/model_view.h"
#include "presentation/assets/AddressableFactory.h"
#include "presentation/effects/dress/AccessoryManager.h"
#include "presentation/effects/dress/MaterialSwapperManager.h"

struct Loader : Living {
    ~Loader() override { end(); }
    Task<HolderVisuals> Load(CharacterVisualElement element, Scope* scope, bool returnVisible) {
        HolderVisuals visuals;
        visuals.Model = element.CharacterModel.RuntimeKeyIsValid()
                            ? co_await AddressableFactory::AsyncLoadAsset(element.CharacterModel, *scope)
                            : nullptr;
        if (!visuals.Model) {
            logError("[{}] Failed to load the character model asset stored at '{}'", "VisualCharacterUtility",
                     element.CharacterModel.Address);
            co_return visuals;
        }
        AccessoryManager* accessories = nullptr;
        if (visuals.Model->TryGetProxyReference(accessories))
            co_await accessories->LoadAccessories(element.AllAccessories);
        SceneObject& object = visuals.Model->object();
        object.setActive(false);
        object.setLocalScale({1, 1, 1});

        std::vector<const Material*> materials;
        for (const AssetReferenceMaterial& reference : element.Materials()) {
            if (reference.address().empty()) continue;
            Material* material = co_await AddressableFactory::AsyncLoadMaterialAsset(reference);
            materials.push_back(material);
            if (!visuals.CharacterMaterial) visuals.CharacterMaterial = material;
        }
        MaterialSwapperManager* swapper = nullptr;
        if (visuals.Model->TryGetProxyReference(swapper)) swapper->SetMaterials(materials);
        for (ModelView* model : object.allBelow<ModelView>()) model->setInFront(true);
        object.setActive(returnVisible);
        visuals.Animator.Init(visuals.Model->GetReference<Animator>());
        co_return visuals;
    }
};

Task<HolderVisuals> VisualCharacterUtility::LoadHolderVisualsAsync(const CharacterVisualElement& element, Scope& scope,
                                                                   bool returnVisible) {
    static PerGame<std::shared_ptr<Loader>> loader;
    if (!*loader) loader = std::make_shared<Loader>();
    return (*loader)->Load(element, &scope, returnVisible);
}
