#include "engine/canvas/image.h"

#include <atomic>
#include <cmath>
#include <utility>

#include "engine/base/game.h"
#include "engine/base/parallel_for.h"
#include "engine/base/task.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/screen.h"
#include "engine/data/content.h"
#include "engine/draw/painter.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprites.h"

void Image::Awake() {
    Graphic::Awake();
    find();
}

void Image::find() {
    const std::string& name = _overrideSprite.empty() ? _sprite : _overrideSprite;
    const Sprite* found = name.empty() ? nullptr : &Screen::current().sprites().find(name);
    if (found == _shown) return;
    _shown = found;
    // The mirrored copies on both sides show the "_beside" sprite, if there is one. It omits details that should appear
    // only once, such as a moon.
    std::string problem;
    const bool hasSides = found && _goesOn && !ContentFiles::find(name + "_beside", ".svg", problem).empty();
    _beside = hasSides ? &Screen::current().sprites().find(name + "_beside") : found;
    changed();
}

void Image::setSprite(std::string_view name) {
    _sprite = name;
    find();
}

void Image::setOverrideSprite(std::string_view name) {
    _overrideSprite = name;
    find();
}

void Image::setAmount(float amount) {
    if (amount == _amount) return;
    _amount = amount;
    changed();
}

// Returns how many copies an element in the middle of the window needs on each side to reach the window's edges.
static int copiesBeside(const Rectangle& element, float width) {
    const float room = Screen::current().size().x / element.canvas()->restingUnit() - width;
    return std::max(0, int(std::ceil(room / 2 / width)));
}

void Image::paint(Painter& painter) {
    Rect area = rectangle().rect();
    if (area.width <= 0 || area.height <= 0) return;
    if (!_shown) return painter.fill(area, color().withAlpha(1));
    if (!_stretches && !_shown->isSliced()) {
        const float scale = std::min(area.width / _shown->width, area.height / _shown->height);
        const Vec2 size = Vec2{_shown->width, _shown->height} * scale, corner = area.center() - size / 2;
        area = {corner.x, corner.y, size.x, size.y};
    }
    if (_covers) {
        const float higher = std::max(_shown->height - area.height, 0.f);
        area = {area.x, area.y - higher / 2, area.width, area.height + higher};
    }
    ImageStyle style{color().withAlpha(1), _fill, _amount, _goesOn ? copiesBeside(rectangle(), area.width) : 0};
    if (style.copiesBeside && _beside != _shown) {
        painter.image(*_beside, area, style);
        style.copiesBeside = 0;
    }
    painter.image(*_shown, area, style);
}

CONTENT(Image, "sprite", _sprite, "overrideSprite", _overrideSprite, "fill", _fill, "amount", _amount, "stretches",
        _stretches, "covers", _covers, "goesOn", _goesOn, "color", _color, "takesPresses", _takesPresses)

void RawImage::setTexture(const Texture* texture) {
    _texture = texture;
    changed();
}

void RawImage::setSprite(std::string_view name) {
    if (name == _sprite) return;
    _sprite = name;
    _own = {};
    changed();
}

void RawImage::setPart(const Rect& part) {
    if (part == _part) return;
    _part = part;
    if (_isShrunk || (repeats() && !_ownRepeats)) _own = {};
    changed();
}

bool RawImage::repeats() const { return _part.x < 0 || _part.y < 0 || _part.right() > 1 || _part.top() > 1; }

// Creates the sprite's texture if it is missing, or if it was downscaled and is now too small. If the whole sprite is
// shown below its full size, the texture is downscaled to the size shown.
void RawImage::load() {
    SpriteLibrary& sprites = Screen::current().sprites();
    const Sprite& sprite = sprites.find(_sprite);
    const float unit = rectangle().canvas()->restingUnit();
    const Vec2 size = rectangle().size() * unit;
    const int width = int(std::lround(size.x)), height = int(std::lround(size.y));
    if (_own.id() && !(_isShrunk && width > _own.width())) return;

    Picture picture = sprites.draw(sprite, int(sprite.width * unit + 0.5f), int(sprite.height * unit + 0.5f));
    premultiplyAlpha(picture.pixels.data(), picture.pixels.data(), picture.width * picture.height);
    const bool isWhole = _part == Rect{0, 0, 1, 1};
    _isShrunk = isWhole && width > 0 && height > 0 && width < picture.width && height < picture.height;
    if (_isShrunk) picture = picture.shrunk(width, height);
    // Use repeat mode only if the shown part extends beyond the texture: it makes filtering blend opposite edges.
    _ownRepeats = repeats();
    _own = Texture(picture, {.repeat = _ownRepeats});
}

void RawImage::paint(Painter& painter) {
    const Rect area = rectangle().rect();
    const Color tint = color().withAlpha(1);
    if (_texture) {
        painter.image(*_texture, area, tint, _part);
    } else if (!_sprite.empty()) {
        load();
        painter.image(_own, area, tint, _part);
    }
}

CONTENT(RawImage, "sprite", _sprite, "color", _color, "takesPresses", _takesPresses)

// A panorama's image, shared by all panoramas that show it at the same time. Another core decodes it. Then it is
// uploaded to the GPU in strips, one per frame, to avoid a stall. `whole` uploads all remaining strips at once.
class Panorama::Scene : public LivingObject {
public:
    static std::shared_ptr<Scene> of(const Sprite& sprite);
    explicit Scene(const Sprite& sprite) : _sprite(sprite) {
        _reading.begin(1, *this);
        run(bringIn());
    }
    ~Scene() override { end(); }

    const Texture& whole() {
        while (!isWhole()) addStrip();
        return _texture;
    }
    void operator()(size_t) const {
        _picture = SpriteLibrary::read(_sprite, int(_sprite.width), int(_sprite.height));
        _isRead = true;
    }

private:
    Task<> bringIn() {
        co_await until([this] { return _isRead.load(); });
        while (!isWhole()) {
            addStrip();
            co_await nextFrame();
        }
    }
    bool isWhole() const { return _texture.id() && _rows == _texture.height(); }
    void addStrip();

    const Sprite& _sprite;
    mutable Picture _picture;
    mutable std::atomic<bool> _isRead = false;
    ParallelJob _reading;
    Texture _texture;
    int _rows = 0;  // the number of rows already uploaded to the GPU
};

std::shared_ptr<Panorama::Scene> Panorama::Scene::of(const Sprite& sprite) {
    static PerGame<std::vector<std::weak_ptr<Scene>>> scenes;
    std::erase_if(*scenes, [](const std::weak_ptr<Scene>& scene) { return scene.expired(); });
    for (const std::weak_ptr<Scene>& scene : *scenes)
        if (&scene.lock()->_sprite == &sprite) return scene.lock();
    const auto scene = std::make_shared<Scene>(sprite);
    scenes->push_back(scene);
    return scene;
}

void Panorama::Scene::addStrip() {
    static constexpr int height = 64;
    if (!_texture.id()) {
        _reading.finish();
        _picture = Screen::current().sprites().orCheckerboard(std::move(_picture), _sprite, int(_sprite.width),
                                                              int(_sprite.height));
        _texture = Texture(_picture.width, _picture.height);
    }
    const int rows = std::min(height, _picture.height - _rows);
    _texture.write(0, _rows, _picture.width, rows, _picture.at(0, _rows));
    _rows += rows;
    if (isWhole()) _picture = {};
}

void Panorama::setSprite(std::string_view name) {
    if (name == _sprite) return;
    _sprite = name;
    _scene = {};
    changed();
}

void Panorama::prefetch() {
    if (!_scene && !_sprite.empty() && Screen::current().isDrawn())
        _scene = Scene::of(Screen::current().sprites().find(_sprite));
}

void Panorama::paint(Painter& painter) {
    prefetch();
    if (!_scene || painter.prepares()) return;  // nothing to prepare: the scene loads its own texture
    const Texture& scene = _scene->whole();
    const Rect element = rectangle().rect();
    const Vec2 size{element.height * float(scene.width()) / float(scene.height()), element.height};
    const float middle = element.center().x - size.x / 2;
    const int beside = copiesBeside(rectangle(), size.x);
    for (int copy = -beside; copy <= beside; ++copy)
        painter.image(scene, {middle + size.x * float(copy), element.y, size.x, size.y}, color().withAlpha(1));
}

CONTENT(Panorama, "sprite", _sprite, "color", _color, "takesPresses", _takesPresses)
