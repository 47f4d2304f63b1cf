#pragma once
#include "core/config/IDynamicConfig.h"
#include "presentation/api/IVisualisedCharacter.h"
#include "presentation/assets/Material.h"
#include "presentation/effects/dress/AccessoryElement.h"

// The look of a character at one level.
struct CharacterVisualElement {
    AssetReference CharacterModel;
    AssetReferenceMaterial CharacterMaterial;
    bool UseMultipleMaterials = false;  // whether CharacterMaterials are worn in place of CharacterMaterial
    std::vector<AssetReferenceMaterial> CharacterMaterials;
    AssetReference MergeParticle, RevealParticle;
    AssetReference NormalHitParticle, NonObstacleHitParticle;  // for hits on things of one cell, and of several
    bool UseEggTransition = false;                             // whether the character comes out of an egg
    AssetReference EggModel;
    AssetReferenceMaterial EggMaterial;
    AssetReference EggSpawnParticle;
    std::vector<AccessoryElement> AllAccessories;
    FIELDS(CharacterModel, CharacterMaterial, UseMultipleMaterials, CharacterMaterials, MergeParticle, RevealParticle,
           NormalHitParticle, NonObstacleHitParticle, UseEggTransition, EggModel, EggMaterial, EggSpawnParticle,
           AllAccessories)

    // Returns the materials that the character wears, read on first use.
    std::vector<const Material*> Materials() const;
};

// A character's look at each level. Fields that a look leaves out in its file are the same as in the look before it.
struct CharacterVisualsByLevel : std::vector<CharacterVisualElement> {};
template <>
struct JsonConverter<CharacterVisualsByLevel> {
    static void write(const CharacterVisualsByLevel& list, Json& json);
    static bool read(CharacterVisualsByLevel& list, const Json& json, FieldReader& reader);
};

// The looks of a kind of character, level by level.
struct CharacterVisualsScriptableBase : AssetObject, IDynamicConfig {
    std::string DestroyParticle, SpecialParticle;
    std::vector<AccessoryElement> VizeDozidAccessories;
    AssetReference VizeDozidAccessorySpawnedParticle;
    CharacterVisualElement VizeDozidModel;
    CharacterVisualsByLevel CharacterVisualElements;

    int GetMaxCharacterLevel() const { return int(CharacterVisualElements.size()); }
    const CharacterVisualElement* TryGetCharacterElementAtLevel(int level) const;  // null where there is none
    void PreLoad() override;
};

// The looks of the workers.
struct AllCharacterVisuals : CharacterVisualsScriptableBase {};

// The looks of the pet and its rival.
struct AllPetWumbleVisuals : CharacterVisualsScriptableBase {
    AssetReference OutlookPostVisual;
    CharacterVisualElement EnemyModelVisual;
    AssetReference EnemySpawnParticle;
    AssetReference JubbleBoneVisual;
};
