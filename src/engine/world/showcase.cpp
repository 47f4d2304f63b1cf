#include "engine/world/showcase.h"

#include <algorithm>
#include <cmath>

#include "engine/canvas/canvas.h"
#include "engine/draw/painter.h"
#include "engine/world/model_view.h"
#include "engine/world/world.h"

CONTENT(Showcase, camera, light)
CONTENT(ShowcaseImage, "color", _color, "takesPresses", _takesPresses)

static PerGame<std::vector<Showcase*>> enabledShowcases;
static PerGame<std::vector<ShowcaseImage*>> enabledShowcaseImages;

void Showcase::OnEnable() { enabledShowcases->push_back(this); }
void Showcase::OnDisable() { std::erase(*enabledShowcases, this); }

// Showcases search for their models, not the other way round, so models in the world cost nothing here.
bool Showcase::claimAllModels() {
    for (const Showcase* showcase : *enabledShowcases)
        showcase->object().eachBelow<ModelView>([](ModelView* model) { model->_isClaimed = model->running(); });
    return !enabledShowcases->empty();
}

void Showcase::gatherThings(World& world) {
    std::swap(_things, _thingsBefore);
    _things.clear();
    object().eachBelow<ModelView>([this](ModelView* model) {
        if (model->running() && model->_thing) _things.push_back(model->_thing.get());
    });
    _isChanged = world.update(_things) || _things != _thingsBefore || camera != _drawnCamera || light != _drawnLight;
    _drawnCamera = camera;
    _drawnLight = light;
}

void Showcase::drawAll(World& world) {
    for (Showcase* showcase : *enabledShowcases) showcase->gatherThings(world);
    for (ShowcaseImage* image : *enabledShowcaseImages) image->draw(world);
}

void ShowcaseImage::setShowcase(Showcase* showcase) {
    _showcase = showcase;
    freePicture();
}

void ShowcaseImage::OnEnable() {
    Graphic::OnEnable();
    enabledShowcaseImages->push_back(this);
}

void ShowcaseImage::OnDisable() {
    Graphic::OnDisable();
    std::erase(*enabledShowcaseImages, this);
    freePicture();
}

void ShowcaseImage::freePicture() {
    if (!_picture.id()) return;
    _picture = {};
    changed();
}

void ShowcaseImage::draw(World& world) {
    static constexpr float largest = 2048;
    const Canvas* canvas = rectangle().canvas();
    if (!_showcase || !_showcase->running() || !canvas) return freePicture();
    const Vec2 size = rectangle().size();
    const int width = int(std::lround(clamp(size.x * canvas->restingUnit(), 1.f, largest)));
    const int height = int(std::lround(clamp(size.y * canvas->restingUnit(), 1.f, largest)));
    if (width != _picture.width() || height != _picture.height()) {
        _picture = RenderTarget(width, height);
        changed();
    } else if (!_showcase->_isChanged) {
        return;
    }
    CloseUpCamera camera = _showcase->camera;
    camera.middle = flipHandedness(_showcase->object().position() + camera.middle);
    world.drawApart(_showcase->_things, camera, _showcase->light, _picture, std::max(size.x, 1.f));
}

void ShowcaseImage::paint(Painter& painter) {
    if (_picture.id()) painter.image(_picture, rectangle().rect(), color().withAlpha(1));
}
