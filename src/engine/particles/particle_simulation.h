#pragma once
#include "engine/particles/particle_settings.h"

struct Particle {
    Vec3 at, velocity;
    float age = 0, lifetime = 1, size = 1, angle = 0, spin = 0;
    Vec3 axis;  // the axis that a model turns around
    Color color;
};

// Emits the particles of one system, moves them, and removes them when their time is over.
class ParticleSimulation {
public:
    explicit ParticleSimulation(const ParticleSettings& settings) : _settings(settings) {}

    void begin();
    void stop() { _emitting = false; }  // emits no more particles; those that fly live on
    void clear();                       // stops and removes all particles; another system may get their memory
    void burst(const Matrix& place);    // emits all bursts of the settings now
    void turn(float degrees);           // turns all particles to this angle
    // `place` is where the system stands, in the space where its particles fly.
    void advance(const Matrix& place, double seconds);

    bool emitting() const { return _emitting; }
    const std::vector<Particle>& all() const { return _all; }

private:
    void seed();
    void add(const Particle& particle);
    void emit(const Matrix& place, double to);
    void emitBurst(const ParticleBurst& burst, const Matrix& place, double age);
    void emitOne(const Matrix& place, double age);
    bool move(Particle& particle, float seconds, float unit) const;  // returns false when the particle's time is over
    float random(const RandomRange& range);

    const ParticleSettings& _settings;
    std::vector<Particle> _all;
    bool _emitting = false;
    double _time = 0, _emitted = 0;  // seconds after the delay: now, and the time up to which particles were emitted
    double _owed = 0;                // how much of the next particle is due by the rate, from 0 to 1
    unsigned _random = 0;
    float _around = 0;  // the direction in which the last particle was emitted, in degrees
};
