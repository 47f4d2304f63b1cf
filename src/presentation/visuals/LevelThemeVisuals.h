#pragma once
#include "core/types/LevelObjectTypes.h"
#include "core/types/RewardTypes.h"
#include "presentation/assets/AssetReference.h"
#include "presentation/assets/Material.h"

// These structs define the prefabs and materials for the objects of a level theme. The strings are prefab addresses.

struct LevelThemeGateVisual {
    std::string VisualElementId;
    GateVariationTypes Type{};
    FIELDS(VisualElementId, Type)
};
struct LevelThemeObstacleVisual {
    std::string VisualElementId;
    std::vector<std::string> VisualElementIds;  // alternatives to VisualElementId
    ObstacleRewardTypes Type{};
    FIELDS(VisualElementId, VisualElementIds, Type)
};
struct LevelThemeIncomeGeneratorVisual {
    std::string VisualElementId;
    IncomeGeneratorVariationTypes Type{};
    FIELDS(VisualElementId, Type)
};
struct LevelThemeIncomeGeneratorJubbleVisual {
    std::string JubbleVisualID, JubbleBoxVisualID;
    BuildingResourceTypes Type{};
    FIELDS(JubbleVisualID, JubbleBoxVisualID, Type)
};
struct DareDiriVisual {
    DareDiriVariationTypes Type{};
    AssetReference VisualElement;
    AssetReferenceMaterial Material;
    AssetReference MergeParticle, AfterMergeParticle, RevealParticle, BombLitParticle, BombExplodeParticle;
    FIELDS(Type, VisualElement, Material, MergeParticle, AfterMergeParticle, RevealParticle, BombLitParticle,
           BombExplodeParticle)
};
struct PlacementHighlightVisual {
    std::string PlacementHighlighVisualID;
    FIELDS(PlacementHighlighVisualID)
};
struct MiscLevelObjectVisual {
    PlacementHighlightVisual PlacementHighlight;
    FIELDS(PlacementHighlight)
};
struct LevelThemeMetaWumbleVisual {
    std::string VisualElementId, DestroyVisualId;
    FIELDS(VisualElementId, DestroyVisualId)
};
struct DerizUrodoruVisual {
    AssetReference VisualElementId, WiltParticle, ClaimParticle;
    FIELDS(VisualElementId, WiltParticle, ClaimParticle)
};

// The visuals of a level theme, such as those of its obstacles, buildings and gates. If a visual is missing, its getter
// logs an error and returns an empty value, unless noted otherwise.
struct LevelThemeVisuals : AssetObject {
    std::string SpawnerElementId, MagicWumblePedestalElementId;
    std::vector<LevelThemeGateVisual> AllLevelThemeGateVisual;
    std::vector<LevelThemeObstacleVisual> AllLevelThemeObstacleVisual;
    std::vector<LevelThemeIncomeGeneratorVisual> AllLevelThemeIncomeGeneratorVisual;
    std::vector<LevelThemeIncomeGeneratorJubbleVisual> AllLevelThemeIncomeGeneratorJubbleVisual;
    std::vector<DareDiriVisual> AllDareDiriVisuals;
    std::vector<MiscLevelObjectVisual> AllMiscLevelObjectVisuals;  // only the first entry is used
    std::vector<LevelThemeMetaWumbleVisual> AllLevelThemeMetaWumbleVisual;
    DerizUrodoruVisual DerizurodoruVisuals;

    std::string GetGateVisual(GateVariationTypes type) const;
    std::string GetIncomeGeneratorVisual(IncomeGeneratorVariationTypes type) const;
    // Returns the same visual for the same seed.
    std::string GetObstacleVisual(ObstacleRewardTypes type, int seed) const;
    const DareDiriVisual& GetDareDiriVisual(DareDiriVariationTypes type) const;
    // Falls back to the first visual if there is none for `index`.
    const LevelThemeMetaWumbleVisual& GetMetaWumbleVisual(int index) const;
    const MiscLevelObjectVisual& GetMiscLevelObjectVisual() const;
    const PlacementHighlightVisual& GetPlacementHighlightVisual() const;
};
