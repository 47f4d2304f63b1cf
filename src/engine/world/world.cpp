#include "engine/world/world.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/draw/heap.h"
#include "engine/world/drawing/kept_pictures.h"
#include "engine/world/drawing/still_picture.h"
#include "engine/world/drawing/world_painter.h"
#include "engine/world/thing.h"

static constexpr int framesOfRest = 30;    // frames at rest until a thing, or its patch, joins the still picture
static constexpr float bytesOfPixel = 90;  // the bytes that a pixel takes on all surfaces together
static constexpr int framesUntilShown = 120;

// The next picture, in another sharpness, while it is made ready. It is shown once it has all things that stand still,
// and most poses of the things that repeat a motion. So no frame takes long because of the change.
struct World::Coming {
    float sharpness;
    std::unique_ptr<HeapRoom> room;  // memory for the surfaces below, which are made once it is ready
    std::unique_ptr<StillPicture> still{};
    std::unique_ptr<KeptPictures> kept{};
    RenderTarget picture{}, frame{};
    std::vector<const Thing*> drawn{};
    int frames = 0;  // the number of frames for which it has followed what moves
};

World::World(ModelLibrary& models, float detail)
    : _models(models),
      _detail(detail),
      _painter(std::make_unique<WorldPainter>()),
      _still(std::make_unique<StillPicture>()),
      _kept(std::make_unique<KeptPictures>()) {}

World::~World() = default;

size_t World::pagesOfPictures() const { return size_t(_kept->store().pages()); }

void World::add(Thing& thing) { _things.push_back(&thing); }

void World::remove(Thing& thing) {
    if (thing._still) changeStill(thing);
    if (thing._isPatchStill) eachStill([&](StillPicture& still) { still.removePatch(thing); });
    _kept->forget(thing);
    if (_coming && _coming->kept) _coming->kept->forget(thing);
    _things.erase(std::find(_things.begin(), _things.end(), &thing));
}

// Has the still picture drawn anew where this thing comes into it, changes in it or leaves it.
void World::changeStill(const Thing& thing) {
    _still->change(thing);
    _kept->forget(_still->reachOf(thing));
    if (!_coming || !_coming->still) return;
    _coming->still->change(thing);
    _coming->kept->forget(_coming->still->reachOf(thing));
}

template <class Change>
void World::eachStill(Change change) {
    change(*_still);
    if (_coming && _coming->still) change(*_coming->still);
}

bool World::update(Thing& thing) {
    if (!thing._changed) return false;
    if (thing._still) changeStill(thing);
    if (std::exchange(thing._isPatchChanged, false)) {
        if (std::exchange(thing._isPatchStill, false))
            eachStill([&](StillPicture& still) { still.removePatch(thing); });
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

// Separates the things that move from those that stand still.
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
            changeStill(*thing);
        } else {
            _moving.push_back(thing);
            if (thing->_lively && thing->contact() && ++thing->_standing == framesOfRest) {
                thing->_isPatchStill = true;
                eachStill([&](StillPicture& still) { still.addPatch(*thing); });
            }
        }
    }
}

static int pixelsFor(int screen, float sharpness) { return std::max(1, int(std::lround(float(screen) * sharpness))); }

bool World::hasPicture(int width, int height) const { return _width == width && _height == height && _picture.id(); }

void World::follow(int width, int height) {
    finish();
    if (!hasPicture(width, height)) {
        _width = width;
        _height = height;
        _shownSharpness = sharpness;
        _coming.reset();
    }
    if (_coming && _coming->frames >= framesUntilShown) takeOver(*_coming);
    width = pixelsFor(width, _shownSharpness);
    height = pixelsFor(height, _shownSharpness);
    if (width != _picture.width() || height != _picture.height()) {
        _picture = RenderTarget(width, height);
        _frame = RenderTarget(width, height, {.samples = StillPicture::samples, .depth = true});
        _frontPicture = {};
    }
    _painter->setLook(light, ground, view(width, height).forward);
    _still->show(camera, light, ground, width, height);
    sort();
}

void World::takeOver(Coming& coming) {
    _shownSharpness = coming.sharpness;
    _still = std::move(coming.still);
    _kept = std::move(coming.kept);
    _frame = std::move(coming.frame);
    _picture = std::move(coming.picture);
    _frontPicture = {};
    _shown = {};
    _coming.reset();
}

void World::prepareSharpness() {
    if (sharpness == _shownSharpness) {
        _coming.reset();
        return;
    }
    if (isVeiled) return;
    if (!_coming || _coming->sharpness != sharpness) {
        const float pixels = sharpness * sharpness * float(_width) * float(_height);
        const float more = pixels / float(_picture.width()) / float(_picture.height());
        const float bytes = bytesOfPixel * pixels + more * float(_kept->store().bytes());
        _coming = std::make_unique<Coming>(sharpness, std::make_unique<HeapRoom>(size_t(bytes)));
    }
    if (_coming->room && !_coming->room->isReady()) return;
    _coming->room.reset();
    prepare(*_coming);
}

void World::prepare(Coming& coming) {
    const int width = pixelsFor(_width, coming.sharpness), height = pixelsFor(_height, coming.sharpness);
    const bool isNew = !coming.still;
    if (isNew) coming.still = std::make_unique<StillPicture>();
    coming.still->show(camera, light, ground, width, height);
    if (isNew) {
        coming.kept = std::make_unique<KeptPictures>(*_kept, *coming.still);
        for (const Thing* thing : _things)
            if (thing->_isPatchStill) coming.still->addPatch(*thing);
        return;
    }
    coming.still->repair(*_painter, _things, StillPicture::Share::Few);
    if (!coming.still->isWhole()) return;
    if (!coming.frame.id()) {
        coming.picture = RenderTarget(width, height);
        coming.frame = RenderTarget(width, height, {.samples = StillPicture::samples, .depth = true});
        return;
    }
    coming.kept->choose(_moving, *coming.still, *_painter, coming.frame, coming.drawn);
    ++coming.frames;
}

void World::prepare(int width, int height) {
    follow(width, height);
    _still->repair(*_painter, _things, StillPicture::Share::Some);
    _painter->end();
    _shown = {};
}

void World::draw(int width, int height, FlatPictures* pictures) {
    follow(width, height);
    findChanges(pictures);
    if (!_areas.empty()) drawChanges(pictures);
    prepareFront();
    prepareSharpness();
    _painter->end();
}

// Brings the still picture up to date, and finds out where the frame differs from the last one.
void World::findChanges(FlatPictures* pictures) {
    const bool isElsewhere = _shown != _still->place();
    _shown = _still->place();
    std::swap(_region, _lively);
    if (isElsewhere) _region.clear(_picture.width(), _picture.height());
    _still->addChanges(_region);
    _still->repair(*_painter, _things);
    if (isElsewhere) _still->copy(_picture);

    std::erase_if(_moving, [&](const Thing* thing) { return !_still->shows(*thing); });
    _kept->choose(_moving, *_still, *_painter, _frame, _drawn);
    _kept->addAreas(isElsewhere ? KeptPictures::Which::All : KeptPictures::Which::Changed, *_still, _region);

    _lively.clear(_picture.width(), _picture.height());
    for (const Thing* thing : _drawn) {
        _still->addThing(*thing, _lively);
        if (thing->movesContact()) _lively.add(_still->inView(_still->contactOf(*thing)));
    }
    _pictureAreas.clear();
    if (pictures) pictures->record(_still->toSurface(), _shownSharpness, _pictureAreas);
    for (const Rect& area : _pictureAreas) _lively.add(area);
    _region.add(_lively);
    _region.list(_areas);
    _changed.clear();
    if (isElsewhere)
        _changed.push_back({0, 0, float(_width), float(_height)});
    else
        for (const Rect& area : _areas) _changed.push_back(onScreen(area));
}

// Returns where an area of the picture lies on the screen. When the picture is enlarged, its pixels blend into their
// neighbours, so the area grows by half a pixel on each side.
Rect World::onScreen(const Rect& area) const {
    if (area == Rect() || _picture.width() == _width) return area;
    const float x = float(_width) / float(_picture.width()), y = float(_height) / float(_picture.height());
    const float left = std::floor((area.x - 0.5f) * x), low = std::floor((area.y - 0.5f) * y);
    return {left, low, std::ceil((area.right() + 0.5f) * x) - left, std::ceil((area.top() + 0.5f) * y) - low};
}

// Draws the moving things on `_frame`, which has several samples a pixel. The samples are copied and joined only in the
// areas that have changed.
void World::drawChanges(FlatPictures* pictures) {
    _kept->select(*_still, _region);
    _still->copySamples(*_painter, _areas, _frame);
    _frame.bind();
    _painter->setSurface(_still->toSurface(), _frame.width(), _frame.height(), _still->unit());
    for (const Thing* thing : _moving)
        if (thing->movesContact() && _region.meets(_still->inView(_still->contactOf(*thing))))
            _painter->addContact(*thing);
    _painter->drawContacts();
    _painter->beginFlatShadows();
    for (const Thing* thing : _drawn)
        if (thing->shadow()) _painter->drawFlatShadow(*thing);
    _kept->drawShadows(_frame);
    _kept->drawThings(_frame);
    _painter->handOver();
    _painter->beginThings(WorldPainter::ShadowEdges::Hard);
    for (const Thing* thing : _drawn) _painter->drawThing(*thing);
    _painter->beginOutlines();
    for (const Thing* thing : _drawn)
        if (thing->outlineWidth() > 0) _painter->drawOutline(*thing);
    if (!_pictureAreas.empty()) pictures->draw(_frame);
    _painter->handOver();
    _isFinished = false;
}

void World::join(const RenderTarget& picture) {
    picture.bind();
    _painter->joinSamples(_frame, _areas);
    _painter->end();
    _isFinished = true;
}

// Returns false if `show` joins the samples on the picture and on the screen in one go. It then does so in all areas
// that have changed, and not only in the given ones.
bool World::keepsToAreas(const RenderTarget& screen) const {
    return screen.isTurned() || _picture.width() != screen.width() || _picture.height() != screen.height();
}

void World::show(std::span<const Rect> areas, const RenderTarget& screen) {
    if (!keepsToAreas(screen)) {
        for (const Rect& area : areas) _picture.copy(area, screen);
        if (!_isFinished) join(RenderTarget(_picture, screen));
        return;
    }
    finish();
    screen.bind();
    for (const Rect& area : areas) {
        keepWithin(area);
        _painter->magnify(_picture.texture(), 1);
    }
    _painter->end();
}

// Joins the samples on the picture, if that is still to be done. Call this before the frame is used for something else.
void World::finish() {
    if (!_isFinished) join(_picture);
}

const RenderTarget& World::picture() {
    finish();
    return _picture;
}

static void include(Rect& area, const Rect& other) {
    const float right = std::max(area.right(), other.right()), top = std::max(area.top(), other.top());
    area.x = std::min(area.x, other.x);
    area.y = std::min(area.y, other.y);
    area.width = right - area.x;
    area.height = top - area.y;
}

// Draws what stands in front of the interface on a picture of its own, and only in the area that it covers.
// `drawInFront` shows this picture once the interface has been drawn.
void World::prepareFront() {
    _frontArea = {};
    for (const Thing* thing : _inFront) {
        const Rect area = _still->areaOf(*thing);
        if (area == Rect()) continue;
        if (_frontArea == Rect()) _frontArea = area;
        include(_frontArea, area);
    }
    if (_frontArea == Rect()) {
        _frontPicture = {};
        return;
    }
    if (!_frontPicture.id()) _frontPicture = RenderTarget(_picture.width(), _picture.height());
    finish();
    _frame.bind();
    keepWithin(_frontArea);
    _painter->setSurface(_still->toSurface(), _frame.width(), _frame.height(), _still->unit());
    _painter->beginThings(WorldPainter::ShadowEdges::Hard);
    _painter->clear();
    for (const Thing* thing : _inFront) _painter->drawThing(*thing);
    _painter->beginOutlines();
    for (const Thing* thing : _inFront)
        if (thing->outlineWidth() > 0) _painter->drawOutline(*thing);
    _painter->end();
    _frontPicture.bind();
    _painter->joinSamples(_frame, {_frontArea});
}

void World::keepWithin(const Rect& area) {
    _painter->keepWithin(int(area.x), int(area.y), int(area.width), int(area.height));
}

void World::magnify(float factor, const RenderTarget& to) {
    finish();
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
    keepWithin(frontArea());
    _painter->drawPicture(_frontPicture.texture());
    _painter->end();
}

// Returns the matrix that leads from places in the world to places on the picture, from -1 to 1.
static Matrix closeUpProjection(const CloseUp& camera, int width, int height) {
    static constexpr float depth = 50;  // units in front of the middle and behind it
    const float tilt = camera.tilt * 0.0174532925f;
    const float pixels = float(std::min(width, height)) / std::max(0.01f, camera.radius);
    const Vec3 up = Vec3{0, std::cos(tilt), -std::sin(tilt)} * (pixels / float(height));
    const Vec3 forward = Vec3{0, -std::sin(tilt), -std::cos(tilt)} / depth;
    const Matrix turn{{pixels / float(width), 0, 0}, {0, up.y, forward.y}, {0, up.z, forward.z}, {}};
    return turn * Matrix::of(-camera.middle, {}, {1, 1, 1});
}

// Returns the matrix that leads from places in the world to places on the shadow map, from -1 to 1. The map lies level
// and is seen in the direction of the light.
static Matrix closeUpShadowProjection(const CloseUp& camera, const Light& light) {
    const Vec3 slant = light.shadowSlant();
    const float scale = 1 / (2.5f * std::max(0.01f, camera.radius));
    const Matrix flatten{{scale, 0, 0}, {-slant.x * scale, slant.z * scale, -scale / 2}, {0, -scale, 0}, {}};
    return flatten * Matrix::of(-camera.middle, {}, {1, 1, 1});
}

// Returns a surface that is large enough to draw this picture on. Several pictures share one surface: where the
// processor draws, making a new surface takes longer than drawing on it.
const RenderTarget& World::frameFor(const RenderTarget& picture) {
    finish();
    const int width = picture.width(), height = picture.height();
    const auto hasRoom = [&](const RenderTarget& frame) { return width <= frame.width() && height <= frame.height(); };
    if (hasRoom(_frame)) return _frame;
    if (!hasRoom(_frameApart))
        _frameApart = RenderTarget(std::max(width, _frameApart.width()), std::max(height, _frameApart.height()),
                                   {.samples = StillPicture::samples, .depth = true});
    return _frameApart;
}

void World::drawApart(const std::vector<Thing*>& things, const CloseUp& closeUp, Light light,
                      const RenderTarget& picture, float unitsWide) {
    light.hazeRows = light.paleColumns = {1e9f, 2e9f};  // the things may stand anywhere, and are never far away
    static constexpr int shadowSize = 512;
    static constexpr Matrix toTexture{{0.5f, 0, 0}, {0, 0.5f, 0}, {0, 0, 0.5f}, {0.5f, 0.5f, 0.5f}};
    if (!_shadowsApart.id()) _shadowsApart = RenderTarget(shadowSize, shadowSize, {.shadow = true});
    const Matrix toPicture = closeUpProjection(closeUp, picture.width(), picture.height());
    const Matrix toShadows = closeUpShadowProjection(closeUp, light);
    _painter->setLook(light, ground, normalized(Vec3{toPicture.x.z, toPicture.y.z, toPicture.z.z}));

    _shadowsApart.bind();
    _painter->setSurface(toShadows, shadowSize, shadowSize);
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
    _painter->keepWithin(0, 0, picture.width(), picture.height());
    _painter->setShadows(_shadowsApart.texture(), toTexture * toShadows);
    _painter->setSurface(toFrame * toPicture, frame.width(), frame.height(), float(picture.width()) / unitsWide);
    _painter->beginThings(WorldPainter::ShadowEdges::Soft);
    _painter->clear();
    for (const Thing* thing : things) _painter->drawThing(*thing);
    _painter->beginOutlines();
    for (const Thing* thing : things)
        if (thing->outlineWidth() > 0) _painter->drawOutline(*thing);
    _painter->end();
    picture.bind();
    _painter->joinSamples(frame, {{0, 0, float(picture.width()), float(picture.height())}});
}
