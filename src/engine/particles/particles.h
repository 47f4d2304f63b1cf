#pragma once
#include "engine/particles/particle_settings.h"

struct Particle {
    Vec3 at, velocity;
    float age = 0, lifetime = 1, size = 1, angle = 0, spin = 0;
    Vec3 axis;  // that a model turns around
    Color color;
};

// How the particles of one system come, fly and go.
class Particles {
public:
    explicit Particles(const ParticleSettings& settings) : _settings(settings) {}

    void begin();
    void stop() { _emitting = false; }  // what flies lives on
    void clear();                       // the next system that begins gets its memory
    void burst(const Matrix& place);    // all bursts of the settings, now
    void turn(float degrees);           // all that fly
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
    bool move(Particle& particle, float seconds, float unit) const;  // false: it is over
    float random(const RandomRange& range);

    const ParticleSettings& _settings;
    std::vector<Particle> _all;
    bool _emitting = false;
    double _time = 0, _emitted = 0;  // since the delay: now, and what is done
    double _owed = 0;                // the part of the next particle that the rate has filled
    unsigned _random = 0;
    float _around = 0;  // the direction of the last one
};
