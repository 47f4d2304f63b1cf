#pragma once
#include "core/config/IDynamicConfig.h"
#include "presentation/api/IVisualisedCharacter.h"
#include "presentation/assets/Material.h"
#include "presentation/effects/dress/AccessoryElement.h"

// The appearance of a character at one level.
struct CharacterVisualElement {
    AssetReference CharacterModel;
    AssetReferenceMaterial CharacterMaterial;
    bool UseMultipleMaterials = false;  // whether to use CharacterMaterials instead of CharacterMaterial
    std::vector<AssetReferenceMaterial> CharacterMaterials;
    AssetReference MergeParticle, RevealParticle;
    // NormalHitParticle is for hits on one-cell targets, NonObstacleHitParticle for hits on larger targets.
    AssetReference NormalHitParticle, NonObstacleHitParticle;
    bool UseEggTransition = false;  // whether the character hatches from an egg when it reaches this level
    AssetReference EggModel;
    AssetReferenceMaterial EggMaterial;
    AssetReference EggSpawnParticle;
    std::vector<AccessoryElement> AllAccessories;
    FIELDS(CharacterModel, CharacterMaterial, UseMultipleMaterials, CharacterMaterials, MergeParticle, RevealParticle,
           NormalHitParticle, NonObstacleHitParticle, UseEggTransition, EggModel, EggMaterial, EggSpawnParticle,
           AllAccessories)

    // Returns the character's materials. They are loaded on first use.
    std::vector<const Material*> Materials() const;
};

// A character's appearance at each level. Fields that an entry omits in the file are copied from the previous entry.
struct CharacterVisualsByLevel : std::vector<CharacterVisualElement> {};
template <>
struct JsonConverter<CharacterVisualsByLevel> {
    static void write(const CharacterVisualsByLevel& list, Json& json);
    static bool read(CharacterVisualsByLevel& list, const Json& json, FieldReader& reader);
};

// The appearance of one kind of character at each level.
struct CharacterVisualsScriptableBase : AssetObject, IDynamicConfig {
    std::string DestroyParticle, SpecialParticle;
    std::vector<AccessoryElement> VizeDozidAccessories;
    AssetReference VizeDozidAccessorySpawnedParticle;
    CharacterVisualElement VizeDozidModel;
    CharacterVisualsByLevel CharacterVisualElements;

    int GetMaxCharacterLevel() const { return int(CharacterVisualElements.size()); }
    const CharacterVisualElement* TryGetCharacterElementAtLevel(int level) const;  // returns null if there is none
    void PreLoad() override;
};

// The appearance of the workers.
struct AllCharacterVisuals : CharacterVisualsScriptableBase {};

// The appearance of the pet and its rival.
struct AllPetWumbleVisuals : CharacterVisualsScriptableBase {
    AssetReference OutlookPostVisual;
    CharacterVisualElement EnemyModelVisual;
    AssetReference EnemySpawnParticle;
    AssetReference JubbleBoneVisual;
};
