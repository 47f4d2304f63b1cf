#pragma once
#include <list>
#include <set>

#include "collections/api/IMetaWumblePresenceService.h"
#include "collections/wumbles/StandingPlaces.h"
#include "collections/wumbles/StandingWumble.h"
#include "engine/base/scope.h"

class CampaignProgress;
class ConfigService;
class IGridStateInfoProvider;
class LevelKit;
class MetaObstacleFactory;
struct GlobalMetaWumblePresenceSettings;
struct LevelLayoutSet;

// Places some of the active Wumbles in the section that is being dug, each near its magic obstacle if it has one there.
// The Wumbles are picked at random, and picked again after each gate. A Wumble is hidden while it shows an ability
// elsewhere.
class MetaWumblePresenceService : public LivingObject, public IMetaWumblePresenceService {
public:
    MetaWumblePresenceService();

    void AddMetaWumbleToSpawn(ElementId id, const CharacterVisualElement& visuals, bool showParticle) override;
    void RemoveMetaWumble(ElementId id) override;
    void LockFromSpawningMetaWumble(ElementId id, bool lock) override;
    void ToggleMetaWumble(ElementId id, bool enable);  // a Wumble that was hidden twice must be shown twice

private:
    struct Presence {
        ElementId WumbleID;
        CharacterVisualElement Visuals;
        bool IsInUse = false;  // whether the Wumble was picked for this section, even if no position is free
        int TimesHidden = 0;
        std::optional<int> TakenPlace;  // index of the position taken from StandingPlaces::Available, if any
        std::optional<StandingWumble> Standing;
    };

    void CollectMarkers();
    void EnterSection();
    void UpdateStandingPlaces();
    void TrySpawnWumble(Presence& wumble, bool showParticle);
    void Play(const AssetReference& effect, const Presence& wumble);
    Presence* Find(ElementId id);
    const GlobalMetaWumblePresenceSettings& Settings() const;
    const LevelLayoutSet& Levels() const;

    Inject<Scope> _scope;
    Inject<ConfigService> _configService;
    Inject<CampaignProgress> _campaignProgress;
    Inject<IGridStateInfoProvider> _grid;
    Inject<MetaObstacleFactory> _metaObstacles;
    Inject<LevelKit> _levelKit;
    std::vector<Ref<MagicWumblePresenceMarker>> _markers;
    StandingPlaces _standingPlaces;
    std::list<Presence> _wumbles;
    std::set<ElementId> _locked;
    bool _isLevelLoaded = false;
};
