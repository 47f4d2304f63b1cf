#include "collections/wumbles/MetaWumblePresenceService.h"

#include <algorithm>
#include <cmath>

#include "abilities/api/AbilityMessages.h"
#include "collections/api/MetaWumbleSettings.h"
#include "collections/wumbles/GlobalMetaWumbleSettings.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/util/RandomPicks.h"
#include "level/api/GateMessages.h"
#include "level/api/LevelLayoutSet.h"
#include "level/api/LevelMessages.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/grid/LevelGridShape.h"
#include "level/layout/LevelKit.h"
#include "level/layout/LevelLayout.h"
#include "level/obstacles/MetaObstacleFactory.h"
#include "presentation/api/CelebrationMessages.h"
#include "presentation/effects/SceneMarkers.h"
#include "presentation/effects/particles/AddressablePFXFactory.h"
#include "presentation/visuals/LevelThemeVisuals.h"

static constexpr float HeightOutOfTheWay = 1.5f;

static GridVector CellOf(const MagicWumblePresenceMarker& marker) {
    const Vec3 position = marker.object().position();
    return {int(std::nearbyint(position.x)), int(std::nearbyint(position.z))};
}

MetaWumblePresenceService::MetaWumblePresenceService() {
    on([this](const LevelLoadedEvent&) {
        CollectMarkers();
        EnterSection();
        _isLevelLoaded = true;
    });
    on([this](const MoveAllBoxesToNextCheckPointEvent&) {
        if (_isLevelLoaded) EnterSection();
    });
    on([this](const PlayEndLevelCelebrationEvent&) {
        for (Presence& wumble : _wumbles) {
            if (wumble.Standing) wumble.Standing->Celebrate();
        }
    });
    on([this](const ReturnedFromCelebrationEvent&) {
        for (Presence& wumble : _wumbles) {
            if (wumble.Standing) wumble.Standing->ResetCelebration();
        }
    });
    on([this](const AbilityVisualisationStateUpdatedEvent& display) {
        ToggleMetaWumble(display.HolderId, display.State == VisualisationState::Finishing);
    });
}

const GlobalMetaWumblePresenceSettings& MetaWumblePresenceService::Settings() const {
    return _configService->GetGlobalConfig<GlobalMetaWumblePresenceSettings>();
}

const LevelLayoutSet& MetaWumblePresenceService::Levels() const {
    return _configService->NeedDynamicConfig<LevelLayoutSet>();
}

MetaWumblePresenceService::Presence* MetaWumblePresenceService::Find(ElementId id) {
    const auto found = std::ranges::find(_wumbles, id, &Presence::WumbleID);
    return found == _wumbles.end() ? nullptr : &*found;
}

void MetaWumblePresenceService::CollectMarkers() {
    const LevelLayout& layout = Levels().GetSavedLevel(_campaignProgress->CurrentMainLevelId());
    _markers.clear();
    for (MagicWumblePresenceMarker* marker : _levelKit->object().allBelow<MagicWumblePresenceMarker>()) {
        SceneObject& object = marker->object();
        const GridVector cell = CellOf(*marker);
        // Skip barriers that were replaced by the pet's lookout post: they are inactive.
        const bool isShown = object.active() && object.parent()->active();
        if (!isShown || cell.x < 0 || cell.x >= LevelGridShape::Columns || object.parent()->children().size() < 2)
            continue;
        if (!marker->LeaveActive) {
            if (IsMarkerOccupied(layout, cell)) continue;
            object.setPosition(cell.ToVec3XZ());
            object.setRotation({});
        }
        _markers.push_back(marker);
    }
}

void MetaWumblePresenceService::EnterSection() {
    std::vector<Presence*> all;
    for (Presence& wumble : _wumbles) {
        wumble.Standing.reset();
        wumble.TakenPlace.reset();
        wumble.IsInUse = false;
        all.push_back(&wumble);
    }
    UpdateStandingPlaces();
    if (all.empty()) return;
    for (Presence* wumble : TakeRandom(all, Settings().MaxPresenceAllowed)) TrySpawnWumble(*wumble, false);
}

void MetaWumblePresenceService::UpdateStandingPlaces() {
    std::erase_if(_markers, [](const auto& marker) { return !marker; });
    std::vector<StandingPlaces::Place> places;
    for (const Ref<MagicWumblePresenceMarker>& marker : _markers) {
        const GridVector cell = CellOf(*marker);
        const float height = marker->object().position().y;
        places.push_back({.Position = {float(cell.x), height, float(cell.z)},
                          .IsOutOfTheWay = height >= HeightOutOfTheWay || !_grid->IsNextToUnOccupiedPosition(cell)});
    }
    const auto& listed = _configService->GetDynamicConfigOrEmpty<MetaWumbleSettings>().AllMetaWumbles;
    std::vector<StandingPlaces::Bell> bells;
    for (const MetaObstacleInstance& obstacle : _metaObstacles->MetaObstacles()) {
        const size_t index = obstacle.MetaObstacleGridData.MetaObstacleIndex;
        if (index < listed.size() && _metaObstacles->IsObstacleActive(obstacle.IdPos()))
            bells.push_back({listed[index]->Id, obstacle.IdPos()});
    }
    _standingPlaces = StandingPlaces::Of(places, bells,
                                         {.FirstRow = _grid->CurrentBasePositionZ(),
                                          .LastRow = _grid->MaxOccupiedZ(),
                                          .IsLastSection = _grid->FurthestOccupiedZ() == _grid->MaxOccupiedZ(),
                                          .Spacing = Settings().DistanceFromOtherWumbles,
                                          .MostWumbles = Settings().MaxPresenceAllowed});
}

void MetaWumblePresenceService::TrySpawnWumble(Presence& wumble, bool showParticle) {
    wumble.IsInUse = true;
    std::optional<int> place;
    if (const std::optional<int>* reserved = _standingPlaces.Reserved.Find(wumble.WumbleID)) {
        place = *reserved;
    } else if (!_standingPlaces.Available.empty()) {
        place = wumble.TakenPlace =
            _standingPlaces.Available[LooksRandom->NextInt(int(_standingPlaces.Available.size()))];
        std::erase(_standingPlaces.Available, *place);
    }
    if (!place || !_markers[*place]) return;
    wumble.Standing.emplace(wumble.WumbleID, wumble.Visuals, *_markers[*place], Settings().PresenceWumble,
                            Levels().VisualLayout->MagicWumblePedestalElementId);
    wumble.Standing->SetVisible(wumble.TimesHidden == 0);
    if (showParticle) Play(Settings().RevealParticle, wumble);
}

void MetaWumblePresenceService::AddMetaWumbleToSpawn(ElementId id, const CharacterVisualElement& visuals,
                                                     bool showParticle) {
    if (_locked.contains(id) || Find(id)) return;
    Presence& wumble = _wumbles.emplace_back();
    wumble.WumbleID = id;
    wumble.Visuals = visuals;
    if (_isLevelLoaded && std::ranges::count_if(_wumbles, &Presence::IsInUse) < Settings().MaxPresenceAllowed)
        TrySpawnWumble(wumble, showParticle);
}

void MetaWumblePresenceService::RemoveMetaWumble(ElementId id) {
    const auto found = std::ranges::find(_wumbles, id, &Presence::WumbleID);
    if (found == _wumbles.end()) return;
    if (found->TakenPlace) _standingPlaces.Available.push_back(*found->TakenPlace);
    _wumbles.erase(found);
}

void MetaWumblePresenceService::LockFromSpawningMetaWumble(ElementId id, bool lock) {
    if (lock)
        _locked.insert(id);
    else
        _locked.erase(id);
}

// Also marks a Wumble without a position as hidden, because it may get one before its ability has finished playing.
void MetaWumblePresenceService::ToggleMetaWumble(ElementId id, bool enable) {
    Presence* wumble = Find(id);
    if (!wumble) return;
    wumble->TimesHidden = std::max(0, wumble->TimesHidden + (enable ? -1 : 1));
    if (!wumble->Standing || wumble->TimesHidden != (enable ? 0 : 1)) return;
    Play(enable ? Settings().RevealParticle : Settings().DisappearParticle, *wumble);
    wumble->Standing->SetVisible(enable);
}

void MetaWumblePresenceService::Play(const AssetReference& effect, const Presence& wumble) {
    run(AddressablePFXFactory::AsyncPlayPfxAsset(effect, *_scope, wumble.Standing->Position()));
}
