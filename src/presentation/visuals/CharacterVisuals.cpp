#include "presentation/visuals/CharacterVisuals.h"

#include "presentation/assets/AddressableFactory.h"

CONTENT(CharacterVisualsScriptableBase, DestroyParticle, SpecialParticle, VizeDozidAccessories,
        VizeDozidAccessorySpawnedParticle, VizeDozidModel, CharacterVisualElements)
CONTENT(AllCharacterVisuals, BASE(CharacterVisualsScriptableBase))
CONTENT(AllPetWumbleVisuals, BASE(CharacterVisualsScriptableBase), OutlookPostVisual, EnemyModelVisual,
        EnemySpawnParticle, JubbleBoneVisual)

std::vector<const Material*> CharacterVisualElement::Materials() const {
    if (!UseMultipleMaterials) return {CharacterMaterial.get()};
    std::vector<const Material*> materials;
    for (const AssetReferenceMaterial& each : CharacterMaterials) materials.push_back(each.get());
    return materials;
}

void JsonConverter<CharacterVisualsByLevel>::write(const CharacterVisualsByLevel& list, Json& json) {
    json = Json::list();
    for (const CharacterVisualElement& element : list) json.add(toJson(element));
}

bool JsonConverter<CharacterVisualsByLevel>::read(CharacterVisualsByLevel& list, const Json& json,
                                                  FieldReader& reader) {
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

void CharacterVisualsScriptableBase::PreLoad() {
    AddressableFactory::PreLoadAsset(VizeDozidModel.CharacterModel);
    AddressableFactory::PreLoadAsset(VizeDozidAccessorySpawnedParticle);
    for (const AccessoryElement& accessory : VizeDozidAccessories)
        AddressableFactory::PreLoadAsset(accessory.AccessoryPrefab);
}
