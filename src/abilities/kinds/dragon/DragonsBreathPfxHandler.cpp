#include "abilities/displays/AnimationSignalListener.h"
#include "abilities/displays/VisualisationHandlers.h"
#include "abilities/framework/ModelCache.h"
#include "abilities/kinds/dragon/DragonsBreath.h"
#include "engine/base/log.h"
#include "presentation/effects/particles/AddressablePFXFactory.h"

namespace {
// Makes the dragon appear above the area and breathe fire on it. FlyingDragons then takes over the model.
class DragonsBreathPfxHandler : public IVisualisationPfxHandler {
public:
    PriorityRanking Priority() const override { return PriorityRanking::High; }
    PriorityRanking GetResolvingPriority(const DisplayedAbility&) const override { return PriorityRanking::High; }
    bool CanProcessAbility(const DisplayedAbility& display) const override {
        return display.ResultAs<DragonsBreathAbilityResult>();
    }
    Task<> DisplaySequenceAsync(DisplayedAbility display, bool canResolve) override;

private:
    // While this object exists, the dragon plays its attack animation and does not fly around.
    class Attack {
    public:
        Attack(CharacterInstance& dragon, NameHash parameter) : _dragon(dragon), _parameter(parameter) { Set(true); }
        Attack(const Attack&) = delete;
        ~Attack() { Set(false); }

    private:
        void Set(bool isAttacking) {
            _dragon.IsLocked = isAttacking;
            _dragon.Animator.SetBoolAnimation(_parameter, isAttacking);
        }
        CharacterInstance& _dragon;
        NameHash _parameter;
    };

    SceneObject* FindMouth(DynamicMonoManager& visual) const;

    Inject<Scope> _scope;
    Inject<ModelCache> _modelCache;
    const DragonsBreathSequenceSettings& _settings = SettingsOf<DragonsBreathSequenceSettings>();
};

Task<> DragonsBreathPfxHandler::DisplaySequenceAsync(DisplayedAbility display, bool canResolve) {
    const bool wasFlying = _modelCache->HasModelLoaded(display.HolderId);
    const ModelClaim dragon = _modelCache->LoadModel(display.HolderId);
    if (!dragon) co_return;
    AnimatorEventReceiver* receiver = FindSignalReceiver(*dragon->Visual.get(), "DragonsBreathPfxHandler");
    if (!receiver) co_return;
    const Ref<SceneObject> mouth = FindMouth(*dragon->Visual.get());

    SceneObject& model = dragon->Visual->object();
    if (wasFlying)
        run(AddressablePFXFactory::AsyncPlayPfxAsset(_settings.DisappearAppearParticles, *_scope, model.position()));
    model.setPosition(display.ResultAs<DragonsBreathAbilityResult>()->WorldPosition + _settings.ModelDisplayOffset);
    model.setRotation({});  // the dragon faces the player
    run(AddressablePFXFactory::AsyncPlayPfxAsset(_settings.AppearParticles, *_scope, model.position()));

    AnimationSignalListener signals(*receiver);
    if (canResolve) signals.On(_settings.ResolveResultsSignal, [&display] { display.Result->Resolve(); });
    signals.On(_settings.PlayFirePFXSignal, [this, &mouth] {
        if (mouth)
            run(AddressablePFXFactory::AsyncPlayPfxAsset(_settings.DragonFireParticles, *_scope, mouth.get(), {}, {}));
    });
    dragon->Animator.SetBoolAnimation(NameHash(_settings.AnimatorPropertyIsFlying), true);
    const Attack attack(*dragon, NameHash(_settings.AnimatorPropertyIsAttacking));
    WaitForSeconds limit(_settings.SequenceTimeoutDuration);
    co_await until([&] { return signals.Heard(_settings.SequenceCompleteSignal) || limit.over(); });
    signals.ReportIfMissed(_settings.ResolveResultsSignal, "resolve", "DragonsBreathPfxHandler");
    signals.ReportIfMissed(_settings.SequenceCompleteSignal, "complete", "DragonsBreathPfxHandler");
}

SceneObject* DragonsBreathPfxHandler::FindMouth(DynamicMonoManager& visual) const {
    auto* tagged = visual.GetReference<TagComponent>();
    const Tag* wanted = _settings.FireTransformSourceTag.get();
    if (tagged && wanted && wanted->Is(tagged->TagReference.get())) return &tagged->object();
    logError(
        "[DragonsBreathPfxHandler] Unable to find the {} tagged TagComponent on the visual model '{}'. Can't display "
        "the breath PFX effect",
        _settings.FireTransformSourceTag.name(), visual.object().name);
    return nullptr;
}
}  // namespace

CONTENT(DragonsBreathPfxHandler)
