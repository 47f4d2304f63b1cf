#include "presentation/maker/PreviewEffects.h"

#include "engine/animation/animator.h"
#include "engine/input/pointer.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/prefab.h"
#include "engine/world/model_view.h"

CONTENT(PreviewFX, currentState, particleSystemA, skinnedMeshRendererA, activationDelay)
CONTENT(PreviewFX_B, currentState, particleSystemA, skinnedMeshRendererA, activationDelay)
CONTENT(PreviewFX_C, currentState, particleSystemListA, particleSystemListB, particleSystemListC, interval)
CONTENT(PreviewFX_D, currentState, particleSystemA, animatorA, animatorChest)
CONTENT(PreviewFX_E, currentState, particleSystemA, particleSystemB, particleSystemC, animatorA, animatorB)
CONTENT(PreviewFX_F, currentState, particleSystemA, particleSystemB, particleSystemC, particleSystemD, particleSystemE,
        particleSystemF, animatorA)
CONTENT(PreviewFX_G, fxParticleSystem, fxAnimator)

static void play(const Ref<ParticleSystem>& system) {
    if (system) system->play();
}
static void stop(const Ref<ParticleSystem>& system) {
    if (system) system->stop();
}
static void trigger(const Ref<Animator>& animator, NameHash name) {
    if (animator) animator->setTrigger(name);
}
static void play(const std::vector<Ref<ParticleSystem>>& systems) {
    for (const auto& system : systems) play(system);
}
static void stop(const std::vector<Ref<ParticleSystem>>& systems) {
    for (const auto& system : systems) stop(system);
}

void KeyboardEffectPreview::Update() {
    for (const char letter : Pointer::current().typed()) {
        if (letter >= '0' && letter <= '9') OnKey(letter - '0');
    }
}

// Switches between the first two states with the keys 0 and 1. Returns false if the state does not change.
static bool isToggled(PreviewState& state, int number) {
    if (number > 1 || number == int(state)) return false;
    state = PreviewState(number);
    return true;
}

void PreviewFX::OnKey(int number) {
    if (isToggled(currentState, number)) Apply();
}

Task<> PreviewFX::Activate(bool shown) {
    co_await seconds(activationDelay);
    if (skinnedMeshRendererA) skinnedMeshRendererA->setEnabled(shown);
}

void PreviewFX::Apply() {
    _activation = {};
    if (currentState == PreviewState::State1) {
        play(particleSystemA);
        _activation = Activate(true);
    } else {
        if (skinnedMeshRendererA) skinnedMeshRendererA->setEnabled(false);
        stop(particleSystemA);
    }
}

void PreviewFX_B::Apply() {
    _activation = {};
    if (currentState == PreviewState::State1) {
        play(particleSystemA);
        _activation = Activate(false);
    } else {
        if (skinnedMeshRendererA) skinnedMeshRendererA->setEnabled(true);
        stop(particleSystemA);
    }
}

void PreviewFX_C::OnKey(int number) {
    const PreviewState next = number == 9 ? PreviewState::Sequencer : PreviewState(number);
    if ((number > 3 && number != 9) || next == currentState) return;
    currentState = next;
    Apply();
}

void PreviewFX_C::Apply() {
    _sequence = {};
    for (const auto* list : {&particleSystemListA, &particleSystemListB, &particleSystemListC}) stop(*list);
    switch (currentState) {
        case PreviewState::State0: break;
        case PreviewState::State1: play(particleSystemListA); break;
        case PreviewState::State2: play(particleSystemListB); break;
        case PreviewState::State3: play(particleSystemListC); break;
        case PreviewState::Sequencer: _sequence = Sequence(); break;
    }
}

Task<> PreviewFX_C::Sequence() {
    play(particleSystemListA);
    co_await seconds(interval);
    play(particleSystemListB);
    co_await seconds(interval);
    play(particleSystemListC);
}

void PreviewFX_D::OnKey(int number) {
    if (isToggled(currentState, number)) Apply();
}

void PreviewFX_D::Apply() {
    if (currentState == PreviewState::State1) play(particleSystemA);
    trigger(animatorChest, currentState == PreviewState::State1 ? "Open" : "Spawn");
}

void PreviewFX_E::OnKey(int number) {
    const bool isNext = number == 0 ? currentState == PreviewState::State3 : number == int(currentState) + 1;
    if (!isNext || number > 3) return;
    currentState = PreviewState(number);
    Apply();
}

void PreviewFX_E::Apply() {
    switch (currentState) {
        case PreviewState::State0:
            trigger(animatorB, "Reset");
            stop(particleSystemB);
            stop(particleSystemC);
            break;
        case PreviewState::State1: _cast = Cast(); break;
        case PreviewState::State2:
            trigger(animatorB, "Start");
            play(particleSystemB);
            break;
        case PreviewState::State3:
            stop(particleSystemB);
            play(particleSystemC);
            break;
        case PreviewState::Sequencer: break;
    }
}

Task<> PreviewFX_E::Cast() {
    trigger(animatorA, "Cast");
    co_await seconds(0.7);
    play(particleSystemA);
}

void PreviewFX_F::OnKey(int number) {
    if (isToggled(currentState, number)) Apply();
}

void PreviewFX_F::Apply() {
    if (currentState == PreviewState::State1) _cast = Cast();
}

Task<> PreviewFX_F::Cast() {
    trigger(animatorA, "Cast");
    co_await seconds(0.75);
    for (const auto* system :
         {&particleSystemA, &particleSystemB, &particleSystemC, &particleSystemD, &particleSystemE, &particleSystemF}) {
        play(*system);
        co_await seconds(0.5);
    }
}

void PreviewFX_G::OnKey(int number) {
    if (number > 1 || _isPlaying == bool(number)) return;
    _isPlaying = number;
    for (const auto& system : fxParticleSystem) {
        if (system) _isPlaying ? system->play() : system->clear();
    }
}
