#include "engine/world/world.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/draw/heap.h"
#include "engine/world/drawing/impostor_cache.h"
#include "engine/world/drawing/static_world_cache.h"
#include "engine/world/drawing/world_painter.h"
#include "engine/world/thing.h"

static constexpr int framesOfRest = 30;    // unchanged frames before a thing or contact shadow joins the static cache
static constexpr float bytesOfPixel = 90;  // bytes per pixel, summed over all render targets
static constexpr int framesUntilShown = 120;

// The next picture, which has another resolution. It is prepared over many frames, so that none of them stalls. It is
// shown once its static cache is complete and it has collected impostors for a while.
struct World::Coming {
    float resolutionScale;
    std::unique_ptr<HeapPrefault> prefault;  // memory for the render targets below, which are created once it is ready
    std::unique_ptr<StaticWorldCache> staticCache{};
    std::unique_ptr<ImpostorCache> impostors{};
    RenderTarget picture{}, frame{};
    std::vector<const Thing*> drawn{};
    int frames = 0;  // the number of frames for which it has collected impostors
};

World::World(ModelLibrary& models, float detail)
    : _models(models),
      _detail(detail),
      _painter(std::make_unique<WorldPainter>()),
      _staticCache(std::make_unique<StaticWorldCache>()),
      _impostors(std::make_unique<ImpostorCache>()) {}

World::~World() = default;

size_t World::impostorPages() const { return size_t(_impostors->atlas().pages()); }

void World::add(Thing& thing) { _things.push_back(&thing); }

void World::remove(Thing& thing) {
    if (thing._still) invalidateStill(thing);
    if (thing._isContactShadowStill)
        eachStaticCache([&](StaticWorldCache& cache) { cache.removeContactShadow(thing); });
    _impostors->forget(thing);
    if (_coming && _coming->impostors) _coming->impostors->forget(thing);
    _things.erase(std::find(_things.begin(), _things.end(), &thing));
}

// Invalidates the static cache and the impostors in the area that this thing affects.
void World::invalidateStill(const Thing& thing) {
    _staticCache->invalidate(thing);
    _impostors->forget(_staticCache->reachOf(thing));
    if (!_coming || !_coming->staticCache) return;
    _coming->staticCache->invalidate(thing);
    _coming->impostors->forget(_coming->staticCache->reachOf(thing));
}

template <class Change>
void World::eachStaticCache(Change change) {
    change(*_staticCache);
    if (_coming && _coming->staticCache) change(*_coming->staticCache);
}

bool World::update(Thing& thing) {
    if (!thing._changed) return false;
    if (thing._still) invalidateStill(thing);
    if (std::exchange(thing._isContactShadowChanged, false)) {
        if (std::exchange(thing._isContactShadowStill, false))
            eachStaticCache([&](StaticWorldCache& cache) { cache.removeContactShadow(thing); });
        thing._standing = 0;
    }
    thing.update();
    thing._changed = thing._still = false;
    thing._resting = thing._fresh ? framesOfRest : 0;
    thing._fresh = false;
    return true;
}

bool World::update(const std::vector<Thing*>& things) {
    bool hasChanged = false;
    for (Thing* thing : things) hasChanged |= update(*thing);
    return hasChanged;
}

// Sorts the things into moving ones, static ones, and those in front of the interface.
void World::sort() {
    _moving.clear();
    _inFront.clear();
    for (Thing* thing : _things) {
        update(*thing);
        if (thing->_detailApart) continue;
        if (thing->_still || !thing->visible()) continue;
        if (thing->_inFront && !isVeiled) {
            _inFront.push_back(thing);
        } else if (!thing->_inFront && !thing->_lively && !thing->_copies && thing->_resting++ >= framesOfRest) {
            thing->_still = true;
            invalidateStill(*thing);
        } else {
            _moving.push_back(thing);
            if (thing->_lively && thing->contactShadow() && ++thing->_standing == framesOfRest) {
                thing->_isContactShadowStill = true;
                eachStaticCache([&](StaticWorldCache& cache) { cache.addContactShadow(*thing); });
            }
        }
    }
}

static int pixelsFor(int screen, float scale) { return std::max(1, int(std::lround(float(screen) * scale))); }

bool World::hasPicture(int width, int height) const { return _width == width && _height == height && _picture.id(); }

void World::follow(int width, int height) {
    resolvePending();
    if (!hasPicture(width, height)) {
        _width = width;
        _height = height;
        _shownResolutionScale = resolutionScale;
        _coming.reset();
    }
    if (_coming && _coming->frames >= framesUntilShown) takeOver(*_coming);
    width = pixelsFor(width, _shownResolutionScale);
    height = pixelsFor(height, _shownResolutionScale);
    if (width != _picture.width() || height != _picture.height()) {
        _picture = RenderTarget(width, height);
        _frame = RenderTarget(width, height, {.samples = StaticWorldCache::samples, .depth = true});
        _frontPicture = {};
    }
    _painter->setLook(light, ground, view(width, height).forward);
    _staticCache->setView(camera, light, ground, width, height);
    sort();
}

void World::takeOver(Coming& coming) {
    _shownResolutionScale = coming.resolutionScale;
    _staticCache = std::move(coming.staticCache);
    _impostors = std::move(coming.impostors);
    _frame = std::move(coming.frame);
    _picture = std::move(coming.picture);
    _frontPicture = {};
    _shown = {};
    _coming.reset();
}

void World::prepareResolution() {
    if (resolutionScale == _shownResolutionScale) {
        _coming.reset();
        return;
    }
    if (isVeiled) return;
    if (!_coming || _coming->resolutionScale != resolutionScale) {
        const float pixels = resolutionScale * resolutionScale * float(_width) * float(_height);
        const float more = pixels / float(_picture.width()) / float(_picture.height());
        const float bytes = bytesOfPixel * pixels + more * float(_impostors->atlas().bytes());
        _coming = std::make_unique<Coming>(resolutionScale, std::make_unique<HeapPrefault>(size_t(bytes)));
    }
    if (_coming->prefault && !_coming->prefault->isReady()) return;
    _coming->prefault.reset();
    prepare(*_coming);
}

void World::prepare(Coming& coming) {
    const int width = pixelsFor(_width, coming.resolutionScale), height = pixelsFor(_height, coming.resolutionScale);
    const bool isNew = !coming.staticCache;
    if (isNew) coming.staticCache = std::make_unique<StaticWorldCache>();
    coming.staticCache->setView(camera, light, ground, width, height);
    if (isNew) {
        coming.impostors = std::make_unique<ImpostorCache>(*_impostors, *coming.staticCache);
        for (const Thing* thing : _things)
            if (thing->_isContactShadowStill) coming.staticCache->addContactShadow(*thing);
        return;
    }
    coming.staticCache->repair(*_painter, _things, StaticWorldCache::Share::Few);
    if (!coming.staticCache->isWhole()) return;
    if (!coming.frame.id()) {
        coming.picture = RenderTarget(width, height);
        coming.frame = RenderTarget(width, height, {.samples = StaticWorldCache::samples, .depth = true});
        return;
    }
    coming.impostors->choose(_moving, *coming.staticCache, *_painter, coming.frame, coming.drawn);
    ++coming.frames;
}

void World::prepare(int width, int height) {
    follow(width, height);
    _staticCache->repair(*_painter, _things, StaticWorldCache::Share::Some);
    _painter->end();
    _shown = {};
}

void World::draw(int width, int height, Billboards* billboards) {
    follow(width, height);
    findChanges(billboards);
    if (!_areas.empty()) drawChanges(billboards);
    prepareFront();
    prepareResolution();
    _painter->end();
}

// Updates the static cache, and finds the areas to redraw.
void World::findChanges(Billboards* billboards) {
    const bool isElsewhere = _shown != _staticCache->place();
    _shown = _staticCache->place();
    std::swap(_region, _lively);
    if (isElsewhere) _region.clear(_picture.width(), _picture.height());
    _staticCache->addChanges(_region);
    _staticCache->repair(*_painter, _things);
    if (isElsewhere) _staticCache->copy(_picture);

    std::erase_if(_moving, [&](const Thing* thing) { return !_staticCache->shows(*thing); });
    _impostors->choose(_moving, *_staticCache, *_painter, _frame, _drawn);
    _impostors->addAreas(isElsewhere ? ImpostorCache::Which::All : ImpostorCache::Which::Changed, *_staticCache,
                         _region);

    _lively.clear(_picture.width(), _picture.height());
    for (const Thing* thing : _drawn) {
        _staticCache->addThing(*thing, _lively);
        if (thing->movesContactShadow()) _lively.add(_staticCache->inView(_staticCache->contactShadowOf(*thing)));
    }
    _billboardAreas.clear();
    if (billboards) billboards->record(_staticCache->toClip(), _shownResolutionScale, _billboardAreas);
    for (const Rect& area : _billboardAreas) _lively.add(area);
    _region.add(_lively);
    _region.list(_areas);
    _changed.clear();
    if (isElsewhere)
        _changed.push_back({0, 0, float(_width), float(_height)});
    else
        for (const Rect& area : _areas) _changed.push_back(onScreen(area));
}

// Converts an area from pixels of the picture to pixels of the screen. Enlarging the picture blends neighbouring
// pixels, so the area grows by half a pixel of the picture on each side.
Rect World::onScreen(const Rect& area) const {
    if (area == Rect() || _picture.width() == _width) return area;
    const float x = float(_width) / float(_picture.width()), y = float(_height) / float(_picture.height());
    const float left = std::floor((area.x - 0.5f) * x), low = std::floor((area.y - 0.5f) * y);
    return {left, low, std::ceil((area.right() + 0.5f) * x) - left, std::ceil((area.top() + 0.5f) * y) - low};
}

// Draws the changed areas on the multisampled `_frame`: first a copy of the static world, then the moving things.
void World::drawChanges(Billboards* billboards) {
    _impostors->select(*_staticCache, _region);
    _staticCache->copySamples(*_painter, _areas, _frame);
    _frame.bind();
    _painter->setProjection(_staticCache->toClip(), _frame.width(), _frame.height(), _staticCache->unit());
    for (const Thing* thing : _moving)
        if (thing->movesContactShadow() && _region.meets(_staticCache->inView(_staticCache->contactShadowOf(*thing))))
            _painter->addContactShadow(*thing);
    _painter->drawContactShadows();
    _painter->beginFlatShadows();
    for (const Thing* thing : _drawn)
        if (thing->shadow()) _painter->drawFlatShadow(*thing);
    _impostors->drawShadows(_frame);
    _impostors->drawThings(_frame);
    _painter->flush();
    _painter->beginThings(WorldPainter::ShadowEdges::Hard);
    for (const Thing* thing : _drawn) _painter->drawThing(*thing);
    _painter->beginOutlines();
    for (const Thing* thing : _drawn)
        if (thing->outlineWidth() > 0) _painter->drawOutline(*thing);
    if (!_billboardAreas.empty()) billboards->draw(_frame);
    _painter->flush();
    _isResolved = false;
}

void World::resolveOnto(const RenderTarget& picture) {
    picture.bind();
    _painter->resolveSamples(_frame, _areas);
    _painter->end();
    _isResolved = true;
}

// Returns whether `show` draws only on the given areas. Otherwise, it may resolve the frame into the picture and the
// screen in one pass, which covers all changed areas.
bool World::keepsToAreas(const RenderTarget& screen) const {
    return screen.isFlipped() || _picture.width() != screen.width() || _picture.height() != screen.height();
}

void World::show(std::span<const Rect> areas, const RenderTarget& screen) {
    if (!keepsToAreas(screen)) {
        for (const Rect& area : areas) _picture.copy(area, screen);
        if (!_isResolved) resolveOnto(RenderTarget(_picture, screen));
        return;
    }
    resolvePending();
    screen.bind();
    for (const Rect& area : areas) {
        setScissor(area);
        _painter->magnify(_picture.texture(), 1);
    }
    _painter->end();
}

// Resolves the frame into the picture if this has not been done yet. Call this before the frame is reused.
void World::resolvePending() {
    if (!_isResolved) resolveOnto(_picture);
}

const RenderTarget& World::picture() {
    resolvePending();
    return _picture;
}

static void include(Rect& area, const Rect& other) {
    const float right = std::max(area.right(), other.right()), top = std::max(area.top(), other.top());
    area.x = std::min(area.x, other.x);
    area.y = std::min(area.y, other.y);
    area.width = right - area.x;
    area.height = top - area.y;
}

// Draws the things in front of the interface on a separate picture, and only in the area that they cover. `drawInFront`
// draws this picture over the interface.
void World::prepareFront() {
    _frontArea = {};
    for (const Thing* thing : _inFront) {
        const Rect area = _staticCache->areaOf(*thing);
        if (area == Rect()) continue;
        if (_frontArea == Rect()) _frontArea = area;
        include(_frontArea, area);
    }
    if (_frontArea == Rect()) {
        _frontPicture = {};
        return;
    }
    if (!_frontPicture.id()) _frontPicture = RenderTarget(_picture.width(), _picture.height());
    resolvePending();
    _frame.bind();
    setScissor(_frontArea);
    _painter->setProjection(_staticCache->toClip(), _frame.width(), _frame.height(), _staticCache->unit());
    _painter->beginThings(WorldPainter::ShadowEdges::Hard);
    _painter->clear();
    for (const Thing* thing : _inFront) _painter->drawThing(*thing);
    _painter->beginOutlines();
    for (const Thing* thing : _inFront)
        if (thing->outlineWidth() > 0) _painter->drawOutline(*thing);
    _painter->end();
    _frontPicture.bind();
    _painter->resolveSamples(_frame, {_frontArea});
}

void World::setScissor(const Rect& area) {
    _painter->setScissor(int(area.x), int(area.y), int(area.width), int(area.height));
}

void World::magnify(float factor, const RenderTarget& to) {
    resolvePending();
    to.bind();
    _painter->magnify(_picture.texture(), factor);
    _painter->end();
}

bool World::hasFront() const {
    const auto isInFront = [](const Thing* each) { return each->inFront() && each->visible(); };
    return !(_frontArea == Rect()) || (!isVeiled && std::ranges::any_of(_things, isInFront));
}

void World::drawInFront(const RenderTarget& screen) {
    if (_frontArea == Rect()) return;
    screen.bind();
    setScissor(frontArea());
    _painter->drawPicture(_frontPicture.texture());
    _painter->end();
}

// Returns the matrix that transforms world space to the picture's clip space.
static Matrix closeUpProjection(const CloseUpCamera& camera, int width, int height) {
    static constexpr float depth = 50;  // distance of the near and far planes from the middle, in world units
    const float tilt = camera.tilt * 0.0174532925f;
    const float pixels = float(std::min(width, height)) / std::max(0.01f, camera.radius);
    const Vec3 up = Vec3{0, std::cos(tilt), -std::sin(tilt)} * (pixels / float(height));
    const Vec3 forward = Vec3{0, -std::sin(tilt), -std::cos(tilt)} / depth;
    const Matrix turn{{pixels / float(width), 0, 0}, {0, up.y, forward.y}, {0, up.z, forward.z}, {}};
    return turn * Matrix::of(-camera.middle, {}, {1, 1, 1});
}

// Returns the matrix that transforms world space to the shadow map's clip space. The map is horizontal, and things are
// projected onto it in the direction of the light.
static Matrix closeUpShadowProjection(const CloseUpCamera& camera, const Light& light) {
    const Vec3 slant = light.shadowSlant();
    const float scale = 1 / (2.5f * std::max(0.01f, camera.radius));
    const Matrix flatten{{scale, 0, 0}, {-slant.x * scale, slant.z * scale, -scale / 2}, {0, -scale, 0}, {}};
    return flatten * Matrix::of(-camera.middle, {}, {1, 1, 1});
}

// Returns a render target that is large enough for this picture. Pictures share render targets because, with software
// rendering, creating one takes longer than drawing on it.
const RenderTarget& World::frameFor(const RenderTarget& picture) {
    resolvePending();
    const int width = picture.width(), height = picture.height();
    const auto hasRoom = [&](const RenderTarget& frame) { return width <= frame.width() && height <= frame.height(); };
    if (hasRoom(_frame)) return _frame;
    if (!hasRoom(_frameApart))
        _frameApart = RenderTarget(std::max(width, _frameApart.width()), std::max(height, _frameApart.height()),
                                   {.samples = StaticWorldCache::samples, .depth = true});
    return _frameApart;
}

void World::drawApart(const std::vector<Thing*>& things, const CloseUpCamera& closeUp, Light light,
                      const RenderTarget& picture, float unitsWide) {
    light.hazeRows = light.paleColumns = {1e9f, 2e9f};  // no haze or fading, wherever the things are in the world
    static constexpr int shadowSize = 512;
    static constexpr Matrix toTexture{{0.5f, 0, 0}, {0, 0.5f, 0}, {0, 0, 0.5f}, {0.5f, 0.5f, 0.5f}};
    if (!_shadowsApart.id()) _shadowsApart = RenderTarget(shadowSize, shadowSize, {.shadow = true});
    const Matrix toPicture = closeUpProjection(closeUp, picture.width(), picture.height());
    const Matrix toShadows = closeUpShadowProjection(closeUp, light);
    _painter->setLook(light, ground, normalized(Vec3{toPicture.x.z, toPicture.y.z, toPicture.z.z}));

    _shadowsApart.bind();
    _painter->setProjection(toShadows, shadowSize, shadowSize);
    _painter->beginShadowMap();
    _painter->clear();
    for (const Thing* thing : things)
        if (thing->shadow()) _painter->drawIntoShadowMap(*thing);
    _painter->end();

    // The picture is drawn in the lower left corner of the frame.
    const RenderTarget& frame = frameFor(picture);
    const float width = float(picture.width()) / float(frame.width());
    const float height = float(picture.height()) / float(frame.height());
    const Matrix toFrame{{width, 0, 0}, {0, height, 0}, {0, 0, 1}, {width - 1, height - 1, 0}};
    frame.bind();
    _painter->setScissor(0, 0, picture.width(), picture.height());
    _painter->setShadows(_shadowsApart.texture(), toTexture * toShadows);
    _painter->setProjection(toFrame * toPicture, frame.width(), frame.height(), float(picture.width()) / unitsWide);
    _painter->beginThings(WorldPainter::ShadowEdges::Soft);
    _painter->clear();
    for (const Thing* thing : things) _painter->drawThing(*thing);
    _painter->beginOutlines();
    for (const Thing* thing : things)
        if (thing->outlineWidth() > 0) _painter->drawOutline(*thing);
    _painter->end();
    picture.bind();
    _painter->resolveSamples(frame, {{0, 0, float(picture.width()), float(picture.height())}});
}
