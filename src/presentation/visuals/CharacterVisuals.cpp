#include "presentation/visuals/CharacterVisuals.h"

#include "presentation/assets/AddressableFactory.h"

CONTENT(CharacterVisualsScriptableBase, DestroyParticle, SpecialParticle, VizeDozidAccessories,
        VizeDozidAccessorySpawnedParticle, VizeDozidModel, CharacterVisualElements)
CONTENT(AllCharacterVisuals, BASE(CharacterVisualsScriptableBase))
CONTENT(AllPetWumbleVisuals, BASE(CharacterVisualsScriptableBase), OutlookPostVisual, EnemyModelVisual,
        EnemySpawnParticle, JubbleBoneVisual)

std::vector<AssetReferenceMaterial> CharacterVisualElement::Materials() const {
    return UseMultipleMaterials ? CharacterMaterials : std::vector{CharacterMaterial};
}

void FieldForm<CharacterVisualList>::write(const CharacterVisualList& list, Json& json) {
    json = Json::list();
    for (const CharacterVisualElement& element : list) json.add(toJson(element));
}

bool FieldForm<CharacterVisualList>::read(CharacterVisualList& list, const Json& json, FieldReader& reader) {
    list.clear();
    for (const Json& item : json.items()) {
        CharacterVisualElement element = list.empty() ? CharacterVisualElement() : list.back();
        reader.read(typeOf<CharacterVisualElement>(), &element, item);
        list.push_back(std::move(element));
    }
    return json.isList();
}

const CharacterVisualElement* CharacterVisualsScriptableBase::TryGetCharacterElementAtLevel(int level) const {
    return level < 0 || level >= GetMaxCharacterLevel() ? nullptr : &CharacterVisualElements[size_t(level)];
}

static void preLoad(const AssetReference& reference) {
    if (reference.RuntimeKeyIsValid()) AddressableFactory::PreLoadAsset(reference);
}

void CharacterVisualsScriptableBase::PreLoad() {
    preLoad(VizeDozidModel.CharacterModel);
    preLoad(VizeDozidAccessorySpawnedParticle);
    for (const AccessoryElement& accessory : VizeDozidAccessories) preLoad(accessory.AccessoryPrefab);
}
