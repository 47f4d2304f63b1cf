#include "presentation/visuals/LevelThemeVisuals.h"

#include "core/util/Random.h"
#include "engine/base/log.h"

CONTENT(LevelThemeVisuals, SpawnerElementId, MagicWumblePedestalElementId, AllLevelThemeGateVisual,
        AllLevelThemeObstacleVisual, AllLevelThemeIncomeGeneratorVisual, AllLevelThemeIncomeGeneratorJubbleVisual,
        AllDareDiriVisuals, AllMiscLevelObjectVisuals, AllLevelThemeMetaWumbleVisual, DerizurodoruVisuals)

// Returns the first entry of a type. If there is none, logs an error and returns an empty entry.
template <class Visual, class VisualType>
static const Visual& find(const std::vector<Visual>& visuals, VisualType type, const AssetObject& catalogue) {
    for (const Visual& visual : visuals) {
        if (visual.Type == type) return visual;
    }
    logError("Could not find ObstacleVisual for {} in {}", enumName(type), catalogue.name());
    static const Visual none;
    return none;
}

std::string LevelThemeVisuals::GetGateVisual(GateVariationTypes type) const {
    return find(AllLevelThemeGateVisual, type, *this).VisualElementId;
}

std::string LevelThemeVisuals::GetIncomeGeneratorVisual(IncomeGeneratorVariationTypes type) const {
    return find(AllLevelThemeIncomeGeneratorVisual, type, *this).VisualElementId;
}

std::string LevelThemeVisuals::GetObstacleVisual(ObstacleRewardTypes type, int seed) const {
    const LevelThemeObstacleVisual& visual = find(AllLevelThemeObstacleVisual, type, *this);
    Random random{uint32_t(seed) * 2654435761u};  // without the factor, neighbouring seeds would pick similar visuals
    const int picked = random.NextInt(int(visual.VisualElementIds.size()) + 1);
    return picked == 0 ? visual.VisualElementId : visual.VisualElementIds[size_t(picked) - 1];
}

const DareDiriVisual& LevelThemeVisuals::GetDareDiriVisual(DareDiriVariationTypes type) const {
    return find(AllDareDiriVisuals, type, *this);
}

const LevelThemeMetaWumbleVisual& LevelThemeVisuals::GetMetaWumbleVisual(int index) const {
    const auto& visuals = AllLevelThemeMetaWumbleVisual;
    if (index >= 0 && index < int(visuals.size())) return visuals[size_t(index)];
    logError("Does not have a visual element for meta wumble {}", index);
    static const LevelThemeMetaWumbleVisual none;
    return visuals.empty() ? none : visuals.front();
}

const MiscLevelObjectVisual& LevelThemeVisuals::GetMiscLevelObjectVisual() const {
    if (!AllMiscLevelObjectVisuals.empty()) return AllMiscLevelObjectVisuals.front();
    logError("Could not find MiscLevelObject Visual in {}", name());
    static const MiscLevelObjectVisual none;
    return none;
}

const PlacementHighlightVisual& LevelThemeVisuals::GetPlacementHighlightVisual() const {
    return GetMiscLevelObjectVisual().PlacementHighlight;
}
