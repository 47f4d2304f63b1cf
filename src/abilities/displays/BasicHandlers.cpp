// Generic handlers that many abilities share: floating text, haptics and a burst of particles.

#include "abilities/displays/DisplaySettings.h"
#include "presentation/effects/particles/AddressablePFXFactory.h"
#include "presentation/haptics/HapticsService.h"

namespace {
class BasicFlyoutHandler : public IVisualisationFlyoutHandler {
public:
    PriorityRanking Priority() const override { return PriorityRanking::Medium; }
    bool CanProcessAbility(const DisplayedAbility& display) const override {
        return display.ResultAs<PositionalAbilityResult>() && EntryFor(_settings.Allocations, display);
    }
    FlyOutShowPoint GetShowPoint(const DisplayedAbility& display) const override {
        const FlyoutAllocation* entry = EntryFor(_settings.Allocations, display);
        return entry ? entry->ShowPoint : FlyOutShowPoint::Resolve;
    }
    AbilityFlyoutData GenerateFlyout(const DisplayedAbility& display) const override {
        const FlyoutAllocation* entry = EntryFor(_settings.Allocations, display);
        const auto* result = display.ResultAs<PositionalAbilityResult>();
        if (!entry || !result) return AbilityFlyoutData::Fallback();
        return {result->WorldPosition + entry->Offset, {}, entry->Text};
    }

private:
    const BasicFlyoutSettings& _settings = SettingsOf<BasicFlyoutSettings>();
};

class BasicResolverHapticsHandler : public IVisualisationHapticsHandler {
public:
    PriorityRanking Priority() const override { return PriorityRanking::Low; }
    bool CanProcessAbility(const DisplayedAbility& display) const override {
        return PatternOf(display) != ImpactFeedbackStyle::None;
    }
    Task<> ProcessAbilityHapticsAsync(DisplayedAbility display) override {
        display.Result->AddResolver(callback([pattern = PatternOf(display)] { HapticsService::PlayHaptic(pattern); }));
        co_return;
    }

private:
    ImpactFeedbackStyle PatternOf(const DisplayedAbility& display) const {
        return _settings.GetAssignedPattern(display.HolderId, display.Ability->Id);
    }

    const BasicResolveHapticsSettings& _settings = SettingsOf<BasicResolveHapticsSettings>();
};

class DestinationPfxHandler : public IVisualisationPfxHandler {
public:
    PriorityRanking Priority() const override { return PriorityRanking::Low; }
    PriorityRanking GetResolvingPriority(const DisplayedAbility&) const override { return PriorityRanking::Low; }
    bool CanProcessAbility(const DisplayedAbility& display) const override {
        return display.ResultAs<PositionalAbilityResult>() && EntryFor(_settings.HolderPfx, display);
    }
    Task<> DisplaySequenceAsync(DisplayedAbility display, bool) override {
        const auto* entry = EntryFor(_settings.HolderPfx, display);
        const Vec3 place = display.ResultAs<PositionalAbilityResult>()->WorldPosition + entry->Offset;
        display.Result->AddResolver(callback([this, entry, place] {
            run(AddressablePFXFactory::AsyncPlayPfxAsset(entry->DestinationParticles, *_scope, place));
        }));
        co_return;
    }

private:
    Inject<Scope> _scope;
    const DestinationPfxSettings& _settings = SettingsOf<DestinationPfxSettings>();
};
}  // namespace

CONTENT(BasicFlyoutHandler)
CONTENT(BasicResolverHapticsHandler)
CONTENT(DestinationPfxHandler)
