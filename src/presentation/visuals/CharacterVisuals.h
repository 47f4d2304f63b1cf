#pragma once
#include "core/config/IDynamicConfig.h"
#include "presentation/api/IVisualisedCharacter.h"
#include "presentation/assets/Material.h"
#include "presentation/effects/dress/AccessoryElement.h"

// How a character looks at one level.
struct CharacterVisualElement {
    AssetReference CharacterModel;
    AssetReferenceMaterial CharacterMaterial;
    bool UseMultipleMaterials = false;  // CharacterMaterials in its place
    std::vector<AssetReferenceMaterial> CharacterMaterials;
    AssetReference MergeParticle, RevealParticle;
    AssetReference NormalHitParticle, NonObstacleHitParticle;  // an obstacle is hit, or something else
    bool UseEggTransition = false;                             // it comes out of an egg
    AssetReference EggModel;
    AssetReferenceMaterial EggMaterial;
    AssetReference EggSpawnParticle;
    std::vector<AccessoryElement> AllAccessories;
    FIELDS(CharacterModel, CharacterMaterial, UseMultipleMaterials, CharacterMaterials, MergeParticle, RevealParticle,
           NormalHitParticle, NonObstacleHitParticle, UseEggTransition, EggModel, EggMaterial, EggSpawnParticle,
           AllAccessories)

    std::vector<const Material*> Materials() const;  // those that it wears, read on first use
};

// The looks of all levels. In files, what one leaves out is as in the one before it.
struct CharacterVisualList : std::vector<CharacterVisualElement> {};
template <>
struct FieldForm<CharacterVisualList> {
    static void write(const CharacterVisualList& list, Json& json);
    static bool read(CharacterVisualList& list, const Json& json, FieldReader& reader);
};

// How a kind of character looks, level by level.
struct CharacterVisualsScriptableBase : AssetObject, IDynamicConfig {
    std::string DestroyParticle, SpecialParticle;
    std::vector<AccessoryElement> VizeDozidAccessories;
    AssetReference VizeDozidAccessorySpawnedParticle;
    CharacterVisualElement VizeDozidModel;
    CharacterVisualList CharacterVisualElements;

    int GetMaxCharacterLevel() const { return int(CharacterVisualElements.size()); }
    const CharacterVisualElement* TryGetCharacterElementAtLevel(int level) const;  // null where there is none
    void PreLoad() override;
};

// The workers.
struct AllCharacterVisuals : CharacterVisualsScriptableBase {};

// The pet, and its rival.
struct AllPetWumbleVisuals : CharacterVisualsScriptableBase {
    AssetReference OutlookPostVisual;
    CharacterVisualElement EnemyModelVisual;
    AssetReference EnemySpawnParticle;
    AssetReference JubbleBoneVisual;
};
