#include <algorithm>

#include "abilities/displays/DisplaySettings.h"
#include "abilities/displays/ProjectileArcs.h"
#include "engine/base/log.h"
#include "engine/particles/particle_system.h"
#include "presentation/assets/PooledInstance.h"
#include "presentation/effects/particles/AddressablePFXFactory.h"

namespace {
// Fires a projectile at each target. The ability takes effect when they hit.
class ProjectilePfxHandler : public IVisualisationPfxHandler {
public:
    PriorityRanking Priority() const override { return PriorityRanking::Medium; }
    PriorityRanking GetResolvingPriority(const DisplayedAbility&) const override { return PriorityRanking::High; }
    bool CanProcessAbility(const DisplayedAbility& display) const override {
        return display.ResultAs<IDamageTargetResult>() && EntryFor(_settings.HolderPfx, display);
    }
    Task<> DisplaySequenceAsync(DisplayedAbility display, bool canResolve) override;

private:
    using Entry = ProjectilePfxSettings::HolderPfxAllocation;

    Task<> Fly(const Entry* entry, std::vector<ProjectileArc> arcs);
    PooledInstance Launch(const Entry& entry, const ProjectileArc& arc);
    Task<> PlayImpacts(AssetReference effect, std::vector<Vec3> places);

    Inject<Scope> _scope;
    const ProjectilePfxSettings& _settings = SettingsOf<ProjectilePfxSettings>();
};

Task<> ProjectilePfxHandler::DisplaySequenceAsync(DisplayedAbility display, bool canResolve) {
    const Entry* entry = EntryFor(_settings.HolderPfx, display);
    const IDamageTargetResult& result = *display.ResultAs<IDamageTargetResult>();
    std::vector<Vec3> targets;
    for (int i = 0; i < result.TargetCount(); ++i) targets.push_back(result.GetTargetPosition(i));
    if (targets.empty()) co_return;

    if (entry->DelayTimerMiliSeconds > 0) co_await seconds(entry->DelayTimerMiliSeconds / 1000.0);
    run(AddressablePFXFactory::AsyncPlayPfxAsset(entry->SourceParticles, *_scope, result.GetSourcePosition()));
    if (entry->PostSourceDelayTimerMiliSeconds > 0) co_await seconds(entry->PostSourceDelayTimerMiliSeconds / 1000.0);
    co_await Fly(entry, FanOutArcs(result.GetSourcePosition(), targets, entry->BendRange));
    if (canResolve) display.Result->Resolve();
    co_await PlayImpacts(entry->TargetParticles, targets);
}

void PlaceOnArc(SceneObject& projectile, Vec3 place, Vec3 heading, const ProjectileArc& arc) {
    projectile.setPosition(place);
    if (heading != Vec3()) projectile.setRotation(Quat::lookAt(heading, arc.Up));
}

Task<> ProjectilePfxHandler::Fly(const Entry* entry, std::vector<ProjectileArc> arcs) {
    std::vector<PooledInstance> projectiles;
    for (const ProjectileArc& arc : arcs) projectiles.push_back(Launch(*entry, arc));
    for (float flown = 0; flown < entry->LerpTime;) {
        co_await nextFrame();
        flown += float(Game::current().frameTime());
        for (size_t i = 0; i < arcs.size(); ++i) {
            if (!projectiles[i]) continue;
            SceneObject& projectile = projectiles[i]->object();
            const Vec3 next = arcs[i].At(std::min(flown / entry->LerpTime, 1.f), entry->TrajectoryCurve);
            PlaceOnArc(projectile, next, next - projectile.position(), arcs[i]);
        }
    }
}

PooledInstance ProjectilePfxHandler::Launch(const Entry& entry, const ProjectileArc& arc) {
    PooledInstance projectile(AddressableFactory::GetPooledAsset(entry.ProjectileParticles.Address, *_scope));
    if (!projectile) return projectile;
    const Vec3 start = arc.At(0, entry.TrajectoryCurve);
    const Vec3 ahead = arc.At(float(Game::current().frameTime()), entry.TrajectoryCurve);
    PlaceOnArc(projectile->object(), start, ahead - start, arc);
    if (auto* particles = projectile->GetReference<ParticleSystem>()) {
        particles->play();
    } else {
        logError("[ProjectilePfxHandler] Unable to find the 'ParticleSystem' component on the loaded asset '{}'",
                 projectile->object().name);
    }
    return projectile;
}

Task<> ProjectilePfxHandler::PlayImpacts(AssetReference effect, std::vector<Vec3> places) {
    std::vector<Task<>> impacts;
    for (const Vec3 place : places) impacts.push_back(AddressablePFXFactory::AsyncPlayPfxAsset(effect, *_scope, place));
    for (Task<>& impact : impacts) co_await impact;
}
}  // namespace

CONTENT(ProjectilePfxHandler)
