#pragma once
#include "engine/particles/particle_settings.h"

struct Particle {
    Vec3 at, velocity;
    float age = 0, lifetime = 1, size = 1, angle = 0, spin = 0;
    Vec3 axis;  // the axis around which a model spins
    Color color;
};

// Simulates the particles of one system: emits them, moves them, and removes them at the end of their lifetime.
class ParticleSimulation {
public:
    explicit ParticleSimulation(const ParticleSettings& settings) : _settings(settings) {}

    void begin();
    void stop() { _emitting = false; }  // stops emitting; existing particles live on
    void clear();                       // stops, removes all particles, and returns their memory to a shared pool
    void burst(const Matrix& place);    // immediately emits all bursts in the settings
    void turn(float degrees);           // turns all particles to this angle
    // `place` is the system's transform to world space, or the identity if its particles follow the system.
    void advance(const Matrix& place, double seconds);

    bool emitting() const { return _emitting; }
    const std::vector<Particle>& all() const { return _all; }

private:
    void seed();
    void add(const Particle& particle);
    void emit(const Matrix& place, double to);
    void emitBurst(const ParticleBurst& burst, const Matrix& place, double age);
    void emitOne(const Matrix& place, double age);
    bool move(Particle& particle, float seconds, float unit) const;  // returns false once the particle has expired
    float random(const RandomRange& range);

    const ParticleSettings& _settings;
    std::vector<Particle> _all;
    bool _emitting = false;
    // The current time, and the time up to which particles have been emitted, in seconds since the delay ended.
    double _time = 0, _emitted = 0;
    double _owed = 0;  // fraction of a particle, carried over to the next frame
    unsigned _random = 0;
    float _around = 0;  // the direction in which the previous particle was emitted, in degrees
};
