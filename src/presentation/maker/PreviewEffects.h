#pragma once
#include "engine/base/task.h"
#include "engine/scene/scene.h"

class Animator;
class ModelView;
class ParticleSystem;

// Previews an effect. Artists switch between its phases with the number keys.
class KeyboardEffectPreview : public Component {
protected:
    void Update() override;
    virtual void OnKey(int number) = 0;
};

ENUM(PreviewState, State0, State1, State2, State3, Sequencer)

// Key 1 plays particles, and shows a model after a delay. Key 0 resets both.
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

// Works like PreviewFX, but hides the model instead of showing it.
class PreviewFX_B : public PreviewFX {
protected:
    void Apply() override;
};

// Keys 1 to 3 play one list of particle systems each, key 9 plays the lists in sequence, and key 0 stops them.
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

// Key 1 opens a chest, and key 0 respawns it.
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

// Keys 1, 2 and 3 step through a spell in this order. After the last step, key 0 resets it.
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

// Key 1 casts a spell that plays six effects in sequence.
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

// Key 1 plays all particle systems, and key 0 clears them.
class PreviewFX_G : public KeyboardEffectPreview {
protected:
    void OnKey(int number) override;

    bool _isPlaying = false;
    std::vector<Ref<ParticleSystem>> fxParticleSystem;
    std::vector<Ref<Animator>> fxAnimator;
};
