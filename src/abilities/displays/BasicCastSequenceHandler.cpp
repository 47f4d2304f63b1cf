#include "abilities/displays/AnimatorSignals.h"
#include "abilities/displays/DisplaySettings.h"
#include "abilities/framework/HeldVisuals.h"
#include "core/config/GlobalElementRegister.h"
#include "presentation/effects/AddressablePFXFactory.h"

namespace {
// The Wumble appears where its ability acts, casts and vanishes. The signals of its clip give the times.
class BasicCastSequenceHandler : public IVisualisationAnimationHandler {
public:
    PriorityRanking Priority() const override { return PriorityRanking::Low; }
    PriorityRanking GetResolvingPriority(const AbilityDisplay&) const override { return PriorityRanking::Medium; }
    bool CanProcessAbility(const AbilityDisplay& display) const override {
        return display.ResultAs<PositionalAbilityResult>() && CharacterOf(display);
    }
    Task<> DisplaySequenceAsync(AbilityDisplay display, bool canResolve) override;

private:
    const IVisualisedCharacter* CharacterOf(const AbilityDisplay& display) const {
        return _elements->TryGetElement<IVisualisedCharacter>(display.HolderId);
    }
    Vec3 PlaceOf(const AbilityDisplay& display) const;
    Task<> Appear(Vec3 place);

    Inject<Scope> _scope;
    Inject<GlobalElementRegister> _elements;
    const BasicCastSequenceSettings& _settings = SettingsOf<BasicCastSequenceSettings>();
};

Task<> BasicCastSequenceHandler::DisplaySequenceAsync(AbilityDisplay display, bool canResolve) {
    HeldVisuals wumble(co_await VisualCharacterUtility::LoadHolderVisualsAsync(
        CharacterOf(display)->CharacterVisualElement(), *_scope, /*returnVisible*/ false));
    if (!wumble.Visual) co_return;
    SceneObject& model = wumble.Visual->object();
    AnimatorEventReceiver* receiver = FindSignalReceiver(*wumble.Visual.get(), "BasicCastSequenceHandler");
    if (!receiver) co_return;
    const Vec3 place = PlaceOf(display);
    model.setPosition(place);
    model.setRotation({});  // it faces the player
    co_await Appear(place);

    AnimatorSignals signals(*receiver);
    if (canResolve) signals.On(_settings.ResolveResultsSignal, [&display] { display.Result->Resolve(); });
    signals.On(_settings.PlayDisappearPFXSignal, [this, &place] {
        run(AddressablePFXFactory::AsyncPlayPfxAsset(_settings.DisappearPfx, *_scope, place));
    });
    model.setActive(true);
    wumble.Animator.TriggerAnimation(NameHash(_settings.TriggerUseAnimatorProperty));
    Seconds limit(_settings.SequenceTimeoutDuration);
    co_await until([&] { return signals.Heard(_settings.SequenceCompleteSignal) || limit.over(); });
    signals.ReportIfMissed(_settings.ResolveResultsSignal, "resolve", "BasicCastSequenceHandler");
    signals.ReportIfMissed(_settings.SequenceCompleteSignal, "complete", "BasicCastSequenceHandler");
}

Vec3 BasicCastSequenceHandler::PlaceOf(const AbilityDisplay& display) const {
    const auto* own = display.ResultAs<IWumbleSpawnPositionResult>();
    const Vec3 base = own ? own->WumbleSpawnPosition : display.ResultAs<PositionalAbilityResult>()->WorldPosition;
    return base + _settings.PlacementOffset;
}

// The effect plays on when the wait is over.
Task<> BasicCastSequenceHandler::Appear(Vec3 place) {
    Task<> effect = AddressablePFXFactory::AsyncPlayPfxAsset(_settings.AppearPfx, *_scope, place);
    if (_settings.PostAppearLoadTime > 0) {
        Seconds limit(_settings.PostAppearLoadTime);
        co_await until([&] { return !effect.running() || limit.over(); });
    }
    run(std::move(effect));
}
}  // namespace

CONTENT(BasicCastSequenceHandler)
