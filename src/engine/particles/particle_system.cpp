#include "engine/particles/particle_system.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/canvas/screen.h"
#include "engine/draw/painter.h"
#include "engine/draw/sprites.h"
#include "engine/particles/canvas_particle_painter.h"
#include "engine/particles/world_particle_painter.h"
#include "engine/world/model_copies.h"

CONTENT(ParticleSystem, BaseFields<ParticleSettings>(settings), "playsAtOnce", _playsAtOnce, "isWide", _isWide)

void ParticleSystem::OnEnable() {
    if (_playsAtOnce) playThis();
}

void ParticleSystem::OnDisable() { clearThis(); }

void ParticleSystem::play(bool withChildren) { each(withChildren, &ParticleSystem::playThis); }
void ParticleSystem::stop(bool withChildren) { each(withChildren, &ParticleSystem::stopThis); }
void ParticleSystem::clear(bool withChildren) { each(withChildren, &ParticleSystem::clearThis); }

void ParticleSystem::each(bool withChildren, void (ParticleSystem::*action)()) {
    if (!withChildren) return (this->*action)();
    object().eachBelow<ParticleSystem>([action](ParticleSystem* system) { (system->*action)(); });
}

void ParticleSystem::playThis() {
    if (!running()) return;
    if (_isWide) widen();
    _particles.begin();
    wake();
}

void ParticleSystem::widen() {
    const float window = Screen::current().size().x / length(object().toWorld().x);
    const float share = window / settings.box.x;
    if (!(share > 1)) return;
    settings.box.x = window;
    settings.rate *= share;
    settings.most = int(float(settings.most) * share);
    for (ParticleBurst& burst : settings.bursts) burst.count = {burst.count.least * share, burst.count.most * share};
}

void ParticleSystem::burstAt(Vec3 place) {
    object().setPosition(place);
    each(true, &ParticleSystem::burstThis);
}

void ParticleSystem::burstThis() {
    if (!running()) return;
    _particles.burst(settings.staysBehind ? object().toWorld() : Matrix());
    if (!_busy) wake();
}

void ParticleSystem::wake() {
    _playing = true;
    _sprite = nullptr;  // looked up again in `paint`, because the settings may have changed
    if (_models) _models->setModel(settings.model, settings.vars);
    if (_busy) return;
    _busy = true;
    on(Game::current().phase(Phase::LateUpdate), &ParticleSystem::advance);
    if (_isWide) on(Screen::current().onResized, &ParticleSystem::widen);
}

void ParticleSystem::stopThis() {
    _particles.stop();
    _playing = false;
}

void ParticleSystem::clearThis() {
    _playing = false;
    if (_busy) rest();
}

void ParticleSystem::turn(float degrees) {
    settings.rotation = degrees;
    settings.spin = 0;
    _particles.turn(degrees);
}

void ParticleSystem::advance() {
    _particles.advance(settings.staysBehind ? object().toWorld() : Matrix(), Game::current().frameTime());
    if (!settings.model.empty() || (!object().rectangle() && !settings.inFront)) {
        if (!std::exchange(_isInWorld, true)) WorldParticlePainter::current().add(this);
    } else {
        if (!_canvasPainter) {
            _canvasPainter = &CanvasParticlePainter::of(object());
            _canvasPainter->add(this);
        }
        _canvasPainter->changed();
    }
    if (!_particles.emitting() && _particles.all().empty()) rest();
}

void ParticleSystem::rest() {
    _playing = _busy = false;
    _particles.clear();
    off(Game::current().phase(Phase::LateUpdate), &ParticleSystem::advance);
    if (_isWide) off(Screen::current().onResized, &ParticleSystem::widen);
    if (_canvasPainter) {
        _canvasPainter->remove(this);
        _canvasPainter->changed();
        _canvasPainter = nullptr;
    }
    if (std::exchange(_isInWorld, false)) WorldParticlePainter::current().remove(this);
    if (_models) _models->clear();
}

void ParticleSystem::placeModels() {
    if (!_models) {
        _models = &object().addChild("Particles").add<ModelCopies>();
        _models->setModel(settings.model, settings.vars);
    }
    _models->clear();
    for (const Particle& particle : _particles.all()) {
        const Vec3 axis = particle.spin == 0 ? Vec3{0, 0, 1} : particle.axis;
        const float size = particle.size * settings.sizeOverLife.at(particle.age / particle.lifetime);
        if (!(size > 0)) continue;
        const Matrix place = Matrix::of(particle.at, Quat::around(axis, particle.angle), {size, size, size});
        _models->add(settings.staysBehind ? place : object().toWorld() * place);
    }
}

// The depth bias of sprites, in world units. For the depth test, a sprite is moved towards the camera by this plus half
// its size, so that neither the ground nor the emitting object cuts it off.
static constexpr float particleLead = 0.6f;

Rect ParticleSystem::paint(Painter& painter, const Matrix& toPixels, const Matrix* toDepth) {
    if (!_sprite) _sprite = &Screen::current().sprites().find(settings.sprite);
    const Matrix place = settings.staysBehind ? toPixels : toPixels * object().toWorld();
    const float unit = length(toPixels.x) * (settings.staysBehind ? 1 : length(object().toWorld().x));
    const float height = _sprite->height / _sprite->width;
    const float depthOfUnit = toDepth ? length(Vec3{toDepth->x.z, toDepth->y.z, toDepth->z.z}) : 0;
    Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    for (const Particle& particle : _particles.all()) {
        const float age = particle.age / particle.lifetime;
        const float size = particle.size * unit * settings.sizeOverLife.at(age);
        if (!(size > 0)) continue;
        Vec3 at = place.point(particle.at);
        at.z = 0;
        const float reach = size * std::hypot(1.f, height) / 2 + 1;
        low = {std::min(low.x, at.x - reach), std::min(low.y, at.y - reach)};
        high = {std::max(high.x, at.x + reach), std::max(high.y, at.y + reach)};
        if (toDepth) {
            const Vec3 inWorld = settings.staysBehind ? particle.at : object().toWorld().point(particle.at);
            const float lead = particleLead + size / length(toPixels.x) / 2;
            painter.setDepth(clamp(toDepth->point(inWorld).z - lead * depthOfUnit, -1.f, 1.f));
        }
        painter.setTransform(
            Matrix::of(at, Quat::around({0, 0, 1}, particle.angle), {settings.mirrored ? -size : size, size, 1}));
        painter.image(*_sprite, {-0.5f, -height / 2, 1, height},
                      {.color = particle.color * settings.colorOverLife.at(age)});
    }
    return low.x < high.x ? Rect{low.x, low.y, high.x - low.x, high.y - low.y} : Rect();
}
