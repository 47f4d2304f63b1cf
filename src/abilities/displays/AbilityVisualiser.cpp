#include "abilities/displays/AbilityVisualiser.h"

#include <algorithm>

#include "abilities/api/AbilityMessages.h"
#include "abilities/displays/AbilityShow.h"
#include "abilities/framework/MakeInScope.h"
#include "app/api/GameModeMessages.h"
#include "core/config/GlobalElementRegister.h"
#include "core/save/LastSaveComingEvent.h"
#include "core/save/SaveHolds.h"
#include "core/util/SortStably.h"
#include "engine/base/log.h"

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

AbilityVisualiser::AbilityVisualiser()
    : _settings(Inject<ConfigService>()->GetDynamicConfigOrEmpty<CampaignAbilityVisualiserSettings>()) {
    on([this](const LastSaveComingEvent&) { ResolveBeforeTheEnd(); });
    on([this](const ActiveScopeDisposedEvent&) { ResolveBeforeTheEnd(); });
    on([this](const ForcedSaveComingEvent&) { ResolveAll(); });
}

void AbilityVisualiser::Start() {
    _handlers = {MakeHandlers<IVisualisationFlyoutHandler>(_settings.FlyoutVisualisers, *_scope),
                 MakeHandlers<IVisualisationActivationHandler>(_settings.ActivationVisualisers, *_scope),
                 MakeHandlers<IVisualisationAnimationHandler>(_settings.AnimationVisualisers, *_scope),
                 MakeHandlers<IVisualisationPfxHandler>(_settings.PfxVisualisers, *_scope),
                 MakeHandlers<IVisualisationHapticsHandler>(_settings.HapticVisualisers, *_scope)};
}

// Plays the presentation in a separate task, so that the ability takes effect even if the caller stops waiting.
Task<> AbilityVisualiser::AssumeResponsibilityForResultAsync(TriggerResult triggered, Callback<> onComplete,
                                                             CancelToken token) {
    const auto show = std::make_shared<AbilityShow>(triggered, token, *this);
    run(Visualise(show, triggered, onComplete));
    const auto isOver = [&] { return std::ranges::find(_underWay, show) == _underWay.end(); };
    if (!isOver()) co_await until(isOver);
    if (show->Error()) std::rethrow_exception(show->Error());
}

Task<> AbilityVisualiser::Visualise(std::shared_ptr<AbilityShow> show, TriggerResult triggered, Callback<> onComplete) {
    {
        const SaveLock lock = SaveLock::Take();
        _underWay.push_back(show);
        co_await show->Play();
        std::erase(_underWay, show);
    }
    if (show->HasStarted()) {
        publish(AbilityVisualisationStateUpdatedEvent{
            triggered.HolderId, triggered.AbilityId, VisualisationState::Finishing, {}});
    }
    publish(SaveGameEvent{.Source = "ResolveAbility_" + triggered.AbilityId.ToString()});
    onComplete();
}

const BaseAbility* AbilityVisualiser::AbilityToShow(ElementId abilityId) const {
    const auto* ability = _elements->TryGetElement<BaseAbility>(abilityId);
    if (!ability)
        logError("[AbilityVisualiser] Unable to find an Ability Data object with the ID '{}'", abilityId.ToString());
    return _isLevelEnding ? nullptr : ability;
}

float AbilityVisualiser::DelayOf(const BaseAbility& ability) const {
    const auto delay = std::ranges::find(_settings.AbilityDelays, &ability,
                                         [](const auto& mapping) -> const BaseAbility* { return mapping.key.get(); });
    return delay == _settings.AbilityDelays.end() ? 0 : delay->value;
}

bool AbilityVisualiser::CanShowActivation(const DisplayedAbility& display) const {
    if (Contains(display.Result->BlockVisualisations, VisualisationTypes::Activation)) return false;
    const auto last = _lastActivationTime.find(display.Ability->Id);
    return last == _lastActivationTime.end() ||
           Game::current().realTime() >= last->second + display.Result->ActivationCustomCooldownTime;
}

// The cooldown counts from the last time that the animation was shown in this level, or else from program start.
bool AbilityVisualiser::CanShowAnimation(const DisplayedAbility& display) const {
    if (Contains(display.Result->BlockVisualisations, VisualisationTypes::Animation)) return false;
    if (Contains(display.Ability->ForceVisualisations, VisualisationTypes::Animation)) return true;
    const auto last = _lastAnimationTime.find(display.Ability->Id);
    const double since = last == _lastAnimationTime.end() ? 0 : last->second;
    return Game::current().realTime() >= since + _settings.AnimationSequenceCooldown;
}

void AbilityVisualiser::OnActivationShown(const BaseAbility& ability) {
    _lastActivationTime[ability.Id] = Game::current().realTime();
}

void AbilityVisualiser::OnAnimationShown(const BaseAbility& ability) {
    _lastAnimationTime[ability.Id] = Game::current().realTime();
}

// Returns whether `show` is first in line for the activation popup, which shows one Wumble at a time. A show keeps the
// popup reserved until its whole presentation has ended.
bool AbilityVisualiser::IsNext(const AbilityShow& show) const {
    const auto first = std::ranges::find_if(_underWay, [](const auto& each) { return each->HasMoment(); });
    return first->get() == &show;
}

// If the player leaves the level during a presentation, the ability still takes effect.
void AbilityVisualiser::ResolveBeforeTheEnd() {
    _isLevelEnding = true;
    CutAllShort();
}

void AbilityVisualiser::CutAllShort() {
    for (const std::shared_ptr<AbilityShow>& show : std::vector(_underWay)) show->CutShort();
}

void AbilityVisualiser::ResolveAll() {
    for (const std::shared_ptr<AbilityShow>& show : std::vector(_underWay)) show->Resolve();
}
