#include "abilities/displays/AbilityShow.h"

#include "abilities/api/AbilityMessages.h"
#include "abilities/displays/AbilityVisualiser.h"
#include "engine/world/world_view.h"
#include "hud/FlyOutController.h"
#include "presentation/camera/CameraController.h"
#include "presentation/input/InputService.h"

static constexpr double LongestWaitForMoment = 15;

template <class Handler>
static Handler* FindHandler(const std::vector<Handler*>& handlers, const DisplayedAbility& display,
                            VisualisationTypes step) {
    if (!Contains(display.Ability->SupportedVisualisationMethods, step)) return nullptr;
    for (Handler* handler : handlers) {
        if (handler->CanProcessAbility(display)) return handler;
    }
    return nullptr;
}

AbilityShow::AbilityShow(const TriggerResult& triggered, const CancelToken& token, AbilityVisualiser& visualiser)
    : _triggered(triggered), _token(token), _visualiser(visualiser) {}

template <class F>
void AbilityShow::Try(F step) {
    try {
        step();
    } catch (...) {
        if (!_error) _error = std::current_exception();
    }
}

Task<> AbilityShow::Play() {
    const AbilityResult& result = *_triggered.Result;
    Task<> shown;
    if (const BaseAbility* ability = _visualiser.AbilityToShow(_triggered.AbilityId))
        shown = Show({_triggered.HolderId, ability, _triggered.Result});
    const auto isOver = [&] {
        return !shown.running() || _token.cancelled() || result.ResolveToken.cancelled() || _isCutShort;
    };
    if (!isOver()) co_await until(isOver);
    if (shown.done()) Try([&] { shown.result(); });
    shown.cancel();
    Resolve();
}

void AbilityShow::Resolve() {
    Try([this] { _triggered.Result->Resolve(); });
}

void AbilityShow::CutShort() {
    _isCutShort = true;
    Resolve();
}

Task<> AbilityShow::Show(DisplayedAbility display) {
    PrepareFlyout(display);
    if (const float delay = _visualiser.DelayOf(*display.Ability); delay > 0) co_await seconds(delay);

    using enum VisualisationTypes;
    const DisplayHandlers& all = _visualiser.Handlers();
    auto* activation =
        _visualiser.CanShowActivation(display) ? FindHandler(all.Activations, display, Activation) : nullptr;
    auto* animation = _visualiser.CanShowAnimation(display) ? FindHandler(all.Animations, display, Animation) : nullptr;
    auto* particles = FindHandler(all.Particles, display, ParticleEffects);
    if (!activation && !animation && !particles) co_return;
    if (activation && !co_await WaitForMoment()) activation = nullptr;

    if (activation || animation) {
        co_await Announce();
        if (animation) _visualiser.OnAnimationShown(*display.Ability);
        if (_token.cancelled()) co_return;
    }
    Task<> introduced;
    if (activation) {
        _visualiser.OnActivationShown(*display.Ability);
        introduced = activation->DisplaySequenceAsync(display);
    }

    Task<> felt;
    if (auto* haptics = FindHandler(all.Haptics, display, Haptics)) felt = haptics->ProcessAbilityHapticsAsync(display);
    const bool animationResolves = animation && (!particles || animation->GetResolvingPriority(display) >
                                                                   particles->GetResolvingPriority(display));
    Task<> animated = Perform(animation, display, animationResolves);
    Task<> sparkled = Perform(particles, display, !animationResolves);
    co_await animated;
    co_await sparkled;
    if (activation) co_await introduced;
}

// Waits until this show is first in line for the activation popup, and the level accepts touches. The wait is limited,
// because the game cannot save normally in the meantime. Returns false on timeout; the popup is then skipped.
Task<bool> AbilityShow::WaitForMoment() {
    _hasMoment = true;
    const auto isFree = [this] { return _visualiser.IsNext(*this) && *InputService::BlockTouchInputs == 0; };
    WaitForSeconds limit(LongestWaitForMoment);
    if (!isFree()) co_await until([&] { return isFree() || limit.over(); });
    co_return _hasMoment = isFree();
}

Task<> AbilityShow::Announce() {
    _hasStarted = true;
    const AbilityVisualisationStateUpdatedEvent starting{
        _triggered.HolderId, _triggered.AbilityId, VisualisationState::Starting, {}};
    publish(starting);
    if (!starting.Handlers.Done()) co_await until([&] { return starting.Handlers.Done(); });
}

Task<> AbilityShow::Perform(IVisualisationResolverHandler* handler, DisplayedAbility display, bool canResolve) {
    if (!handler) co_return;
    co_await handler->DisplaySequenceAsync(display, canResolve);
    if (canResolve) display.Result->Resolve();
}

void AbilityShow::PrepareFlyout(const DisplayedAbility& display) {
    const auto* handler = FindHandler(_visualiser.Handlers().Flyouts, display, VisualisationTypes::Flyout);
    if (!handler) return;
    if (handler->GetShowPoint(display) == FlyOutShowPoint::Immediate) return ShowFlyout(*handler, display);
    display.Result->AddResolver(callback([this, handler, ability = display.Ability](AbilityResult& result) {
        ShowFlyout(*handler, {_triggered.HolderId, ability, result.shared_from_this()});
    }));
}

void AbilityShow::ShowFlyout(const IVisualisationFlyoutHandler& handler, const DisplayedAbility& display) const {
    const AbilityFlyoutData flyout = handler.GenerateFlyout(display);
    Scope& scope = _visualiser.LevelScope();
    const Vec2 onScreen = scope.get<CameraController>().WorldCamera->toScreen(flyout.Position);
    scope.get<FlyOutController>().ActivateFlyoutAmount(FlyoutTypes::Ability, {onScreen.x, onScreen.y, 0}, flyout.Text,
                                                       flyout.LocId);
}
