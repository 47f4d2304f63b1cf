#include "core/save/data/DerizurodoruLevelData.h"
#include "core/save/data/LevelState.h"
#include "core/text/DateText.h"
#include "debug/DebugSettings.h"
#include "debug/pages/PrintoutWords.h"
#include "debug/pages/level/BaseLevelDebugOptions.h"
#include "level/derizurodorus/DerizurodoruService.h"
#include "level/paths/IPathfinder.h"
#include "presentation/effects/DynamicQuad.h"

static void PrintBlossomSettings(const DerizurodoruSettings& settings) {
    PrintoutBuilder out;
    for (const DerizurodoruSettings::LevelSettingsData& level : settings.LevelSettings) {
        out.line("DerizUrodoru Settings for Town {} to Town {}:", level.ValidLevelRange.x, level.ValidLevelRange.y)
            .rule(62)
            .line("Obstacle Cleared To Spawn: {} - {}", level.SpawnAfterDestroying.x, level.SpawnAfterDestroying.y)
            .line("Spawn Distance: {} - {}", level.SpawnDistance.x, level.SpawnDistance.y)
            .row("Time Duration Multiplier", level.DurationMultiplier)
            .row("Target Time Duration To Reach", level.TargetDurationToReach)
            .row("Revive Gem Cost", level.RestartGemCost)
            .rule(62);
    }
    out.print();
}

// Debug page for blossoms (Derizurodorus). It shows each blossom and the path to it, and controls when the next one
// spawns.
class DerizurodoruDebugs : public BaseLevelDebugOptions {
public:
    DerizurodoruDebugs();

private:
    DerizurodoruLevelData& Data() const { return *Level().DerizurodoruLevelData; }
    void SpawnField(std::string name, int SpawnSettings::* number);
    void OfBlossom(std::string name, std::string (*show)(const DerizurodoruInstance& blossom, DateTime now));
    void DrawPathToBlossom();
    Task<> PreviewPath(std::vector<GridVector> cells);
    void TrySpawnDerizurodoru();

    DerizurodoruSettings& _settings = _configService->GetDynamicConfigOrEmpty<DerizurodoruSettings>();
    using Blossom = Saved<DerizurodoruInstance>;
    ListCursor<Blossom> _blossoms{
        [this] { return std::vector<Blossom>(Data().Instances.begin(), Data().Instances.end()); },
        [this](const auto& blossom) { return format("{}. {}", _blossoms.Index(), blossom->Location.ToString()); }};
    BlossomPlaceFinder _placeFinder;
    Task<> _preview;
    Inject<DerizurodoruService> _service;
    Inject<IPathfinder> _pathfinder;
    Inject<Scope> _scope;
};
DEBUG_PAGE(DerizurodoruDebugs, Level)

DerizurodoruDebugs::DerizurodoruDebugs() {
    category("Derizurodorus");
    value("ActiveDerizurodorus", [this] { return Data().Instances.size(); });
    field("MaxActiveDerizurodorus", _settings.MaxConcurrentBlossoms).range(0);
    field("MaxObstaclesInPathToBlossom", _settings.SpawnConsiderationPoints).range(0, 1000);
    SpawnField("SpawnNextAfterDestroying", &SpawnSettings::SpawnAfterDestroying);
    field(
        "DestroyedObstacles", [this] { return Data().DestroyedObstacles; },
        [this](int count) { Data().DestroyedObstacles = count; })
        .range(0, 1e9);
    SpawnField("NextSpawnDistance", &SpawnSettings::SpawnDistance);
    value("PreviewBlossom", [this] { return _blossoms.SelectedName("No Instances"); });
    button("PreviousBlossom", [this] { _blossoms.Step(-1); });
    button("NextBlossom", [this] { _blossoms.Step(1); });
    OfBlossom("StartTime",
              [](const DerizurodoruInstance& blossom, DateTime) { return ToExactTimeString(blossom.StartTime); });
    OfBlossom("Duration", [](const DerizurodoruInstance& blossom, DateTime) { return ClockText(blossom.Duration); });
    OfBlossom("Remaining", [](const DerizurodoruInstance& blossom, DateTime now) {
        return ClockText(std::max(blossom.EndTime() - now, TimeSpan()));
    });
    value("ClaimLimit", [this] { return _settings.ClaimLimit; });
    button("DrawPathToBlossom", &DerizurodoruDebugs::DrawPathToBlossom);
    value("CurrentBlossomsClaimedInLimit", [this] { return Data().ClaimCounter; });
    button("TrySpawnDerizurodoru", &DerizurodoruDebugs::TrySpawnDerizurodoru);
    value("ClaimLimitResetsAtTime", [this] { return ToExactTimeString(Data().SpawnCooldown); });
    button("ResetClaimLimit", [this] { Data().SpawnCooldown = _timeService->Now(); });
    button("ResetClaimLimitTimer", [this] { Data().ClaimCounter = 0; });
    button("PrintDerizurodoruTownSettingsToConsole", [this] { PrintBlossomSettings(_settings); });
}

void DerizurodoruDebugs::SpawnField(std::string name, int SpawnSettings::* number) {
    field(
        name, [this, number] { return Data().SpawnSettings.value_or(SpawnSettings()).*number; },
        [this, name, number](int to) {
            if (!Data().SpawnSettings)
                return logError("[DerizurodoruDebugs] Unable to adjust {}, save data hasn't been initialised", name);
            *Data().SpawnSettings.*number = to;
        })
        .range(0, 1e6);
}

void DerizurodoruDebugs::OfBlossom(std::string name, std::string (*show)(const DerizurodoruInstance&, DateTime)) {
    value(std::move(name), [this, show] {
        const auto blossom = _blossoms.Selected();
        return blossom ? show(**blossom, _timeService->Now()) : "NA";
    });
}

void DerizurodoruDebugs::DrawPathToBlossom() {
    const auto blossom = _blossoms.Selected();
    if (!blossom) return;
    const BlossomPlaceFinder::Digger digger = _placeFinder.FindHighestDPSWorker();
    if (digger.dps <= 0) return logError("[DerizurodoruDebugs] There are no workers that can be used for testing");
    const std::string from = digger.cell.ToString(), to = (*blossom)->Location.ToString();
    const std::optional<ObstaclePath> way = _pathfinder->GetPathBetweenPoints(digger.cell, (*blossom)->Location);
    if (!way)
        return logError(
            "[DerizurodoruDebugs] Unable to find a path from the worker position {} to the target position {}", from,
            to);
    logInfo("[DerizurodoruDebugs] Completing path from {} to {} will take {}", from, to,
            ClockText(TimeSpan::FromSeconds(way->totalHealth / digger.dps)));
    _preview = PreviewPath(way->path);
}

Task<> DerizurodoruDebugs::PreviewPath(std::vector<GridVector> cells) {
    const struct Line {
        Ref<SceneObject> object;
        ~Line() {
            if (object) object->destroy();
        }
    } line{new SceneObject(*_scope, "DerizurodoruDebugs_Previews")};
    SceneObject* before = nullptr;
    for (const GridVector cell : cells) {
        SceneObject& point = line.object->addChild("Point");
        point.setPosition(cell.ToVec3XZ(1));
        if (before) {
            auto& band = line.object->addChild("Band").add<DynamicQuad>();
            band.SetPoints(before, &point);
            band.SetWidth(0.1f);
            band.SetMaterial(_configService->GetGlobalConfig<DebugSettings>().PathMaterial);
        }
        before = &point;
    }
    co_await realSeconds(5);
}

void DerizurodoruDebugs::TrySpawnDerizurodoru() {
    const std::optional<BlossomSpawnData> option = _service->TryGetSpawnOption();
    if (!option) return logError("[DerizurodoruDebugs] Failed to spawn a new Derizurodoru on the map");
    if (!_service->TrySpawnBlossom(*option))
        return logError("[DerizurodoruDebugs] Failed to spawn the derizurodoru {} on the map", option->ToString());
    logInfo("[DerizurodoruDebugs] Spawned new Derizurodoru at {}", option->Location.ToString());
}
