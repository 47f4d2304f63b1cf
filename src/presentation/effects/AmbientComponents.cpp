#include "presentation/effects/AmbientComponents.h"

#include "core/util/Random.h"
#include "engine/animation/animator.h"
#include "engine/particles/particle_system.h"
#include "engine/platform/frame_pace.h"
#include "engine/scene/prefab.h"
#include "engine/world/model_view.h"

CONTENT(ParticleTreehouseController, WindA, WindB, animator, timeIntervalA, timeIntervalB, timeIntervalC)
CONTENT(WaveAccelerationController, fillLineProperty, velocityProperty, material, fillLine, velocity, velocitySmoothing)
CONTENT(Weather)
CONTENT(WaveSequencer, _animator1, _animator2, _interval, _subInterval, _renderer1, _renderer2)

// Returns whether the game is idle and runs at a reduced frame rate. No new wind or waves start then, because they
// redraw much of the screen.
static bool isCalm() { return Rest::frameRate() < *targetFrameRate; }

void ParticleTreehouseController::OnEnable() {
    if (WindA && WindB && animator) _sequence = Sequence();
}

Task<> ParticleTreehouseController::Sequence() {
    while (WindA && WindB && animator) {
        co_await until([] { return !isCalm(); });
        if (WindA) WindA->play();
        co_await seconds(timeIntervalA);
        if (WindA) WindA->play();
        co_await seconds(timeIntervalA);
        if (WindB) WindB->play();
        co_await seconds(timeIntervalC);
        if (animator) animator->setTrigger("Sway");
        co_await seconds(timeIntervalB - timeIntervalC);
    }
}

void Weather::OnEnable() { _fall = Fall(); }

Task<> Weather::Fall() {
    while (true) {
        co_await until([] { return !isCalm(); });
        object().eachBelow<ParticleSystem>([](ParticleSystem* system) { system->play(false); });
        co_await until([] { return isCalm(); });
        object().eachBelow<ParticleSystem>([](ParticleSystem* system) { system->stop(false); });
    }
}

void WaveAccelerationController::Awake() { _renderer = object().get<ModelView>(); }

// Resets the wave, because the object may be reused from a pool.
void WaveAccelerationController::OnEnable() {
    if (_renderer) fillLine = _lastValue = _renderer->shape(fillLineProperty);
    velocity = 0;
}

void WaveAccelerationController::Update() {
    const float frameTime = float(Game::current().frameTime());
    if (!_renderer || !material || frameTime <= 0) return;  // The wave freezes while game time is paused.
    fillLine = _renderer->shape(fillLineProperty);
    velocity += ((fillLine - _lastValue) / frameTime - velocity) * clamp(frameTime * velocitySmoothing, 0.f, 1.f);
    _renderer->setShape(velocityProperty, velocity);
    _lastValue = fillLine;
}

void WaveSequencer::Trigger(const char* name) {
    for (const auto& animator : {_animator1, _animator2}) {
        if (animator) animator->setTrigger(std::string_view(name));
    }
}

void WaveSequencer::Begin() {
    Trigger("start");
    const float frequency = LooksRandom->Range(5.f, 10.f);
    for (const auto& renderer : {_renderer1, _renderer2}) {
        if (renderer) renderer->setShape("_Frequency", frequency);
    }
    _currentIntervalTimer = 0;
    _idleTriggeredThisInterval = false;
}

void WaveSequencer::Update() {
    if (_currentIntervalTimer >= _interval) {
        if (!isCalm()) Begin();
        return;
    }
    _currentIntervalTimer += float(Game::current().frameTime());
    if (_currentIntervalTimer < _subInterval || _idleTriggeredThisInterval) return;
    Trigger("idle");
    _idleTriggeredThisInterval = true;
}
