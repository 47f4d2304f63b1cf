#pragma once
#include "engine/base/task.h"
#include "engine/scene/scene.h"

class Animator;
class ModelView;
class ParticleSystem;

// Lets an artist step an effect through its phases with the number keys of a keyboard.
class KeyboardEffectPreview : public Component {
protected:
    void Update() override;
    virtual void OnKey(int number) = 0;
};

ENUM(PreviewState, State0, State1, State2, State3, Sequencer)

// The key 1 plays particles and shows a model a little later; the key 0 goes back.
class PreviewFX : public KeyboardEffectPreview {
protected:
    void Start() override { Apply(); }
    void OnKey(int number) override;
    virtual void Apply();
    Task<> Activate(bool shown);

    PreviewState currentState = PreviewState::State0;
    Ref<ParticleSystem> particleSystemA;
    Ref<ModelView> skinnedMeshRendererA;
    float activationDelay = 0.5f;
    Task<> _activation;
};

// Works like PreviewFX, but its model vanishes instead.
class PreviewFX_B : public PreviewFX {
protected:
    void Apply() override;
};

// The keys 1 to 3 play one list of particles each, the key 9 plays the lists in turn, and the key 0 stops them.
class PreviewFX_C : public KeyboardEffectPreview {
protected:
    void Start() override { Apply(); }
    void OnKey(int number) override;

    PreviewState currentState = PreviewState::State0;
    std::vector<Ref<ParticleSystem>> particleSystemListA, particleSystemListB, particleSystemListC;
    float interval = 1;

private:
    void Apply();
    Task<> Sequence();
    Task<> _sequence;
};

// The key 1 opens a chest, and the key 0 brings it back.
class PreviewFX_D : public KeyboardEffectPreview {
protected:
    void Start() override { Apply(); }
    void OnKey(int number) override;

    PreviewState currentState = PreviewState::State0;
    Ref<ParticleSystem> particleSystemA;
    Ref<Animator> animatorA, animatorChest;

private:
    void Apply();
};

// The keys 1, 2 and 3 go through a spell step by step, and the key 0 begins anew.
class PreviewFX_E : public KeyboardEffectPreview {
protected:
    void Start() override { Apply(); }
    void OnKey(int number) override;

    PreviewState currentState = PreviewState::State0;
    Ref<ParticleSystem> particleSystemA, particleSystemB, particleSystemC;
    Ref<Animator> animatorA, animatorB;

private:
    void Apply();
    Task<> Cast();
    Task<> _cast;
};

// The key 1 casts a spell with six effects, one after the other.
class PreviewFX_F : public KeyboardEffectPreview {
protected:
    void Start() override { Apply(); }
    void OnKey(int number) override;

    PreviewState currentState = PreviewState::State0;
    Ref<ParticleSystem> particleSystemA, particleSystemB, particleSystemC, particleSystemD, particleSystemE,
        particleSystemF;
    Ref<Animator> animatorA;

private:
    void Apply();
    Task<> Cast();
    Task<> _cast;
};

// The key 1 plays all particles, and the key 0 removes them.
class PreviewFX_G : public KeyboardEffectPreview {
protected:
    void OnKey(int number) override;

    bool _isPlaying = false;
    std::vector<Ref<ParticleSystem>> fxParticleSystem;
    std::vector<Ref<Animator>> fxAnimator;
};
