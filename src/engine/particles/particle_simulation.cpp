#include "engine/particles/particle_simulation.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/game.h"

static constexpr float degree = 0.0174532925f;
static constexpr int mostEver = 2000;  // hard limit for the particles of one system, whatever its settings say

void ParticleSimulation::seed() {
    static PerGame<unsigned> systems;
    if (!_random) _random = 2654435761u * ++systems.get();
}

void ParticleSimulation::begin() {
    seed();
    _time = -_settings.delay;
    _emitted = _owed = 0;
    _emitting = true;
}

// A pool of empty particle lists, whose memory is reused. Hundreds of systems exist, but only a few have particles at
// the same time.
static PerGame<std::vector<std::vector<Particle>>> spareLists;

void ParticleSimulation::clear() {
    _emitting = false;
    _all.clear();
    if (_all.capacity() > 0) spareLists->push_back(std::exchange(_all, {}));
}

void ParticleSimulation::add(const Particle& particle) {
    if (_all.capacity() == 0) {
        if (spareLists->empty()) {  // allocate many lists at once, so that busy frames rarely have to
            spareLists->resize(128);
            for (std::vector<Particle>& list : *spareLists) list.reserve(32);
        }
        _all = std::move(spareLists->back());
        spareLists->pop_back();
    }
    _all.push_back(particle);
}

void ParticleSimulation::burst(const Matrix& place) {
    seed();
    for (const ParticleBurst& burst : _settings.bursts) emitBurst(burst, place, 0);
}

void ParticleSimulation::turn(float degrees) {
    for (Particle& particle : _all) particle.angle = degrees;
}

float ParticleSimulation::random(const RandomRange& range) {
    _random ^= _random << 13;
    _random ^= _random >> 17;
    _random ^= _random << 5;
    return lerp(range.least, range.most, float(_random >> 8) / (1 << 24));
}

void ParticleSimulation::advance(const Matrix& place, double seconds) {
    seconds *= _settings.timeScale;
    const float unit = length(place.y);
    std::erase_if(_all, [&](Particle& particle) { return !move(particle, float(seconds), unit); });
    _time += seconds;
    if (_emitting && _time > 0) emit(place, _time);
}

// Emits each particle at its exact time within the frame, and moves it on from there to the end of the frame.
void ParticleSimulation::emit(const Matrix& place, double to) {
    double duration = std::max(0.01f, _settings.duration);
    for (const ParticleBurst& burst : _settings.bursts) duration = std::max(duration, double(burst.at));
    while (_emitting && _emitted < to) {
        const double turn = _settings.loop ? std::floor(_emitted / duration + 1e-9) * duration : 0;
        const double end = std::min(to, turn + duration);
        const bool isLast = !_settings.loop && end == turn + duration;
        for (const ParticleBurst& burst : _settings.bursts) {
            const double moment = turn + burst.at;
            if (moment < _emitted || (moment >= end && !isLast)) continue;
            emitBurst(burst, place, to - moment);
        }
        if (_settings.rate > 0) {
            _owed += std::min(double(mostEver), (end - _emitted) * _settings.rate);
            for (; _owed >= 1; --_owed) emitOne(place, to - end + (_owed - 1) / _settings.rate);
        }
        _emitted = end;
        _emitting = !isLast;
    }
}

void ParticleSimulation::emitBurst(const ParticleBurst& burst, const Matrix& place, double age) {
    for (int left = std::min(mostEver, int(std::lround(random(burst.count)))); left > 0; --left) emitOne(place, age);
}

void ParticleSimulation::emitOne(const Matrix& place, double age) {
    if (_all.size() >= size_t(clamp(_settings.most, 0, mostEver))) return;
    _around += 137.5f + random({-20, 20});  // steps of the golden angle spread any number of particles evenly
    if (_around > 360) _around -= 360;
    const float x = std::cos(_around * degree), z = std::sin(_around * degree);
    Vec3 from, direction{0, 1, 0};
    switch (_settings.shape) {
        case ParticleShape::Circle:
            direction = {x, z, 0};
            from = direction * _settings.radius;
            break;
        case ParticleShape::Sphere: {
            const float up = random({-1, 1}), out = std::sqrt(1 - up * up);
            direction = {x * out, up, z * out};
            from = direction * _settings.radius;
            break;
        }
        case ParticleShape::Cone: {
            const float share = std::sqrt(random({0, 1})), tilt = share * _settings.angle * degree;
            direction = {x * std::sin(tilt), std::cos(tilt), z * std::sin(tilt)};
            from = Vec3{x, 0, z} * (share * _settings.radius);
            break;
        }
        case ParticleShape::Box: {
            const Vec3 half = _settings.box / 2;
            from = {random({-half.x, half.x}), random({-half.y, half.y}), random({-half.z, half.z})};
            break;
        }
    }
    const float unit = length(place.y);
    Particle particle;
    particle.at = place.point(from);
    particle.velocity = place.direction(direction * random(_settings.speed));
    particle.lifetime = random(_settings.lifetime);
    particle.size = random(_settings.size) * unit;
    particle.angle = random(_settings.rotation);
    particle.spin = random(_settings.spin);
    particle.axis = normalized(Vec3{random({-1, 1}), random({-1, 1}), random({-1, 1})});
    const auto& colors = _settings.colors;
    if (!colors.empty())
        particle.color = colors[std::min(colors.size() - 1, size_t(random({0, float(colors.size())})))];
    if (move(particle, float(age), unit)) add(particle);
}

bool ParticleSimulation::move(Particle& particle, float seconds, float unit) const {
    particle.age += seconds;
    if (particle.age >= particle.lifetime) return false;
    particle.velocity.y -= _settings.gravity * unit * seconds;
    if (_settings.drag > 0) particle.velocity *= std::exp(-_settings.drag * seconds);
    particle.at += (particle.velocity + _settings.velocity * unit) * seconds;
    particle.angle += particle.spin * seconds;
    return true;
}
