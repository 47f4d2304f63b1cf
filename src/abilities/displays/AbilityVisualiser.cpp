#include "abilities/displays/AbilityVisualiser.h"

#include <algorithm>
#include <utility>

#include "abilities/api/AbilityMessages.h"
#include "abilities/framework/MakeInScope.h"
#include "app/api/GameModeMessages.h"
#include "core/config/GlobalElementRegister.h"
#include "core/save/LastSaveComingEvent.h"
#include "core/save/SaveHolds.h"
#include "core/util/SortStably.h"
#include "engine/base/log.h"
#include "engine/world/world_view.h"
#include "hud/FlyOutController.h"
#include "presentation/camera/CameraController.h"
#include "presentation/input/InputService.h"

static constexpr double LongestWaitForMoment = 15;

struct AbilityVisualiser::Visualisation {
    TriggerResult Triggered;
    Callback<> OnComplete;
    CancelToken Token;
    bool HasStarted = false;  // Starting was published
    bool HasMoment = false;   // the popup shows its Wumble, or will
    bool IsCutShort = false, IsOver = false;
    std::exception_ptr Error = nullptr;  // the first one

    template <class F>
    void Try(F step) {
        try {
            step();
        } catch (...) {
            if (!Error) Error = std::current_exception();
        }
    }
};

template <class Handler>
static std::vector<Handler*> MakeHandlers(const std::vector<SerializedType>& types, Scope& scope) {
    std::vector<Handler*> handlers;
    for (const SerializedType& type : types) {
        if (Handler* handler = MakeInScope<Handler>(type, scope)) {
            handlers.push_back(handler);
        } else {
            logError("[AbilityVisualiserInstaller] Unable to create an instance of '{}' as {} for use", type.ToString(),
                     typeName<Handler>());
        }
    }
    SortStably(handlers, [](const Handler* handler) { return -int(handler->Priority()); });
    return handlers;
}

template <class Handler>
static Handler* FindHandler(const std::vector<Handler*>& handlers, const AbilityDisplay& display,
                            VisualisationTypes step) {
    if (!Contains(display.Ability->SupportedVisualisationMethods, step)) return nullptr;
    for (Handler* handler : handlers) {
        if (handler->CanProcessAbility(display)) return handler;
    }
    return nullptr;
}

AbilityVisualiser::AbilityVisualiser()
    : _settings(Inject<ConfigService>()->GetDynamicConfigOrEmpty<CampaignAbilityVisualiserSettings>()) {
    on([this](const LastSaveComingEvent&) { ResolveBeforeTheEnd(); });
    on([this](const ActiveScopeDisposedEvent&) { ResolveBeforeTheEnd(); });
    on([this](const ForcedSaveComingEvent&) { ResolveAll(); });
}

void AbilityVisualiser::Start() {
    _flyouts = MakeHandlers<IVisualisationFlyoutHandler>(_settings.FlyoutVisualisers, *_scope);
    _animations = MakeHandlers<IVisualisationAnimationHandler>(_settings.AnimationVisualisers, *_scope);
    _activations = MakeHandlers<IVisualisationActivationHandler>(_settings.ActivationVisualisers, *_scope);
    _particles = MakeHandlers<IVisualisationPfxHandler>(_settings.PfxVisualisers, *_scope);
    _haptics = MakeHandlers<IVisualisationHapticsHandler>(_settings.HapticVisualisers, *_scope);
}

// The work goes on by itself, so that a caller who stops waiting does not take the effect with him.
Task<> AbilityVisualiser::AssumeResponsibilityForResultAsync(TriggerResult triggered, Callback<> onComplete,
                                                             CancelToken token) {
    const auto visualisation = std::make_shared<Visualisation>(Visualisation{triggered, onComplete, token});
    run(Visualise(visualisation));
    if (!visualisation->IsOver) co_await until([&] { return visualisation->IsOver; });
    if (visualisation->Error) std::rethrow_exception(visualisation->Error);
}

Task<> AbilityVisualiser::Visualise(std::shared_ptr<Visualisation> visualisation) {
    const std::shared_ptr<AbilityResult> result = visualisation->Triggered.Result;
    {
        const SaveLock lock = SaveLock::Take();
        _underWay.push_back(visualisation);
        Task<> shown = Show(visualisation.get());
        const auto isOver = [&] {
            return !shown.running() || visualisation->Token.cancelled() || result->ResolveToken.cancelled() ||
                   visualisation->IsCutShort;
        };
        if (!isOver()) co_await until(isOver);
        if (shown.done()) visualisation->Try([&] { shown.result(); });
        shown.cancel();
        visualisation->Try([&] { result->Resolve(); });
        std::erase(_underWay, visualisation);
    }
    visualisation->IsOver = true;
    Finish(*visualisation);
}

void AbilityVisualiser::Finish(Visualisation& visualisation) {
    const TriggerResult& triggered = visualisation.Triggered;
    if (visualisation.HasStarted) {
        publish(AbilityVisualisationStateUpdatedEvent{
            triggered.HolderId, triggered.AbilityId, VisualisationState::Finishing, {}});
    }
    publish(SaveGameEvent{.Source = "ResolveAbility_" + triggered.AbilityId.ToString()});
    visualisation.OnComplete();
}

Task<> AbilityVisualiser::Show(Visualisation* visualisation) {
    const auto& [holderId, abilityId, result] = visualisation->Triggered;
    const AbilityDisplay display{holderId, _elements->TryGetElement<BaseAbility>(abilityId), result};
    if (!display.Ability) {
        logError("[AbilityVisualiser] Unable to find an Ability Data object with the ID '{}'", abilityId.ToString());
        co_return;
    }
    if (_isLevelEnding) co_return;
    PrepareFlyout(display);
    const auto delay = std::ranges::find(_settings.AbilityDelays, display.Ability,
                                         [](const auto& mapping) -> const BaseAbility* { return mapping.key.get(); });
    if (delay != _settings.AbilityDelays.end() && delay->value > 0) co_await seconds(delay->value);

    using enum VisualisationTypes;
    auto* activation = CanShowActivation(display) ? FindHandler(_activations, display, Activation) : nullptr;
    auto* animation = CanShowAnimation(display) ? FindHandler(_animations, display, Animation) : nullptr;
    auto* particles = FindHandler(_particles, display, ParticleEffects);
    if (!activation && !animation && !particles) co_return;
    if (activation && !co_await WaitForMoment(visualisation)) activation = nullptr;

    if (activation || animation) {
        visualisation->HasStarted = true;
        const AbilityVisualisationStateUpdatedEvent starting{holderId, abilityId, VisualisationState::Starting, {}};
        publish(starting);
        if (!starting.Handlers.Done()) co_await until([&] { return starting.Handlers.Done(); });
        if (animation) _lastAnimationTime[abilityId] = Game::current().realTime();
        if (visualisation->Token.cancelled()) co_return;
    }
    if (activation) {
        _lastActivationTime[abilityId] = Game::current().realTime();
        co_await activation->DisplaySequenceAsync(display);
    }

    Task<> felt;
    if (auto* haptics = FindHandler(_haptics, display, Haptics)) felt = haptics->ProcessAbilityHapticsAsync(display);
    const bool animationResolves = animation && (!particles || animation->GetResolvingPriority(display) >
                                                                   particles->GetResolvingPriority(display));
    Task<> animated = Play(animation, display, animationResolves);
    Task<> sparkled = Play(particles, display, !animationResolves);
    co_await animated;
    co_await sparkled;
}

// One Wumble has its moment at a time, until its effect has been seen; and none covers what the player has opened. Who
// would have to wait too long goes without, as nothing is saved meanwhile.
Task<bool> AbilityVisualiser::WaitForMoment(Visualisation* visualisation) {
    visualisation->HasMoment = true;
    const auto isFree = [&] {
        const auto first = std::ranges::find_if(_underWay, [](const auto& each) { return each->HasMoment; });
        return first->get() == visualisation && *InputService::BlockTouchInputs == 0;
    };
    Seconds limit(LongestWaitForMoment);
    if (!isFree()) co_await until([&] { return isFree() || limit.over(); });
    co_return visualisation->HasMoment = isFree();
}

Task<> AbilityVisualiser::Play(IVisualisationResolverHandler* handler, AbilityDisplay display, bool canResolve) {
    if (!handler) co_return;
    co_await handler->DisplaySequenceAsync(display, canResolve);
    if (canResolve) display.Result->Resolve();
}

void AbilityVisualiser::PrepareFlyout(const AbilityDisplay& display) {
    const IVisualisationFlyoutHandler* handler = FindHandler(_flyouts, display, VisualisationTypes::Flyout);
    if (!handler) return;
    if (handler->GetShowPoint(display) == FlyOutShowPoint::Immediate) return ShowFlyout(*handler, display);
    display.Result->AddResolver(
        callback([this, handler, holderId = display.HolderId, ability = display.Ability](AbilityResult& result) {
            ShowFlyout(*handler, {holderId, ability, result.shared_from_this()});
        }));
}

void AbilityVisualiser::ShowFlyout(const IVisualisationFlyoutHandler& handler, const AbilityDisplay& display) const {
    const AbilityFlyoutData flyout = handler.GenerateFlyout(display);
    const Vec2 onScreen = _scope->get<CameraController>().WorldCamera->toScreen(flyout.Position);
    _scope->get<FlyOutController>().ActivateFlyoutAmount(FlyoutTypes::Ability, {onScreen.x, onScreen.y, 0}, flyout.Text,
                                                         flyout.LocId);
}

bool AbilityVisualiser::CanShowActivation(const AbilityDisplay& display) const {
    if (Contains(display.Result->BlockVisualisations, VisualisationTypes::Activation)) return false;
    const auto last = _lastActivationTime.find(display.Ability->Id);
    return last == _lastActivationTime.end() ||
           Game::current().realTime() >= last->second + display.Result->ActivationCustomCooldownTime;
}

// One that was never shown counts as shown when the program started.
bool AbilityVisualiser::CanShowAnimation(const AbilityDisplay& display) const {
    if (Contains(display.Result->BlockVisualisations, VisualisationTypes::Animation)) return false;
    if (Contains(display.Ability->ForceVisualisations, VisualisationTypes::Animation)) return true;
    const auto last = _lastAnimationTime.find(display.Ability->Id);
    const double since = last == _lastAnimationTime.end() ? 0 : last->second;
    return Game::current().realTime() >= since + _settings.AnimationSequenceCooldown;
}

// What a player has set off is theirs, also when they leave while it is shown.
void AbilityVisualiser::ResolveBeforeTheEnd() {
    _isLevelEnding = true;
    CutAllShort();
}

void AbilityVisualiser::CutAllShort() {
    for (const std::shared_ptr<Visualisation>& visualisation : _underWay) visualisation->IsCutShort = true;
    ResolveAll();
}

void AbilityVisualiser::ResolveAll() {
    for (const std::shared_ptr<Visualisation>& visualisation : std::vector(_underWay))
        visualisation->Try([&] { visualisation->Triggered.Result->Resolve(); });
}
