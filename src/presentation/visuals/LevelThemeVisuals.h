#pragma once
#include "core/types/LevelObjectTypes.h"
#include "core/types/RewardTypes.h"
#include "presentation/assets/AssetReference.h"
#include "presentation/assets/Material.h"

// Where the look of each thing of a level is found. Texts are addresses of templates.

struct LevelThemeGateVisual {
    std::string VisualElementId;
    GateVariationTypes Type{};
    FIELDS(VisualElementId, Type)
};
struct LevelThemeObstacleVisual {
    std::string VisualElementId;
    std::vector<std::string> VisualElementIds;  // more that it may look like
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

// How the things of a level look in one theme. What a theme lacks is logged, and its look is empty.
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
    std::string GetObstacleVisual(ObstacleRewardTypes type, int seed) const;  // always the same one for a seed
    const DareDiriVisual& GetDareDiriVisual(DareDiriVariationTypes type) const;
    const LevelThemeMetaWumbleVisual& GetMetaWumbleVisual(int index) const;  // the first one in place of a missing one
    const MiscLevelObjectVisual& GetMiscLevelObjectVisual() const;
    const PlacementHighlightVisual& GetPlacementHighlightVisual() const;
};
