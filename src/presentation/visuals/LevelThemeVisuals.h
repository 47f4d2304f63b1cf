#pragma once
#include "core/types/LevelObjectTypes.h"
#include "core/types/RewardTypes.h"
#include "presentation/assets/AssetReference.h"
#include "presentation/assets/Material.h"

// These records say where the look of each thing of a level is found. Their texts are addresses of prefabs.

struct LevelThemeGateVisual {
    std::string VisualElementId;
    GateVariationTypes Type{};
    FIELDS(VisualElementId, Type)
};
struct LevelThemeObstacleVisual {
    std::string VisualElementId;
    std::vector<std::string> VisualElementIds;  // further looks, which may be picked instead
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

// Says how the things of a level look in one theme. If the theme lacks a look, an error is logged, and the look is
// empty.
struct LevelThemeVisuals : AssetObject {
    std::string SpawnerElementId, MagicWumblePedestalElementId;
    std::vector<LevelThemeGateVisual> AllLevelThemeGateVisual;
    std::vector<LevelThemeObstacleVisual> AllLevelThemeObstacleVisual;
    std::vector<LevelThemeIncomeGeneratorVisual> AllLevelThemeIncomeGeneratorVisual;
    std::vector<LevelThemeIncomeGeneratorJubbleVisual> AllLevelThemeIncomeGeneratorJubbleVisual;
    std::vector<DareDiriVisual> AllDareDiriVisuals;
    std::vector<MiscLevelObjectVisual> AllMiscLevelObjectVisuals;  // only the first one counts
    std::vector<LevelThemeMetaWumbleVisual> AllLevelThemeMetaWumbleVisual;
    DerizUrodoruVisual DerizurodoruVisuals;

    std::string GetGateVisual(GateVariationTypes type) const;
    std::string GetIncomeGeneratorVisual(IncomeGeneratorVariationTypes type) const;
    std::string GetObstacleVisual(ObstacleRewardTypes type, int seed) const;  // returns the same look for the same seed
    const DareDiriVisual& GetDareDiriVisual(DareDiriVariationTypes type) const;
    // Returns the first look if there is none for `index`.
    const LevelThemeMetaWumbleVisual& GetMetaWumbleVisual(int index) const;
    const MiscLevelObjectVisual& GetMiscLevelObjectVisual() const;
    const PlacementHighlightVisual& GetPlacementHighlightVisual() const;
};
