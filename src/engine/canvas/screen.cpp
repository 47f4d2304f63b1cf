#include "engine/canvas/screen.h"

#include <algorithm>
#include <memory>
#include <optional>
#include <ranges>

#include "engine/base/game.h"
#include "engine/base/log.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/touch.h"
#include "engine/data/content.h"
#include "engine/draw/painter.h"
#include "engine/draw/sprites.h"
#include "engine/platform/frame_pace.h"
#include "engine/text/fonts.h"

// Made when they are first needed: layouts are also wanted where nothing is drawn.
struct Screen::Tools {
    std::optional<Sprites> sprites;
    std::optional<Fonts> fonts;
    std::optional<Painter> painter;
    std::vector<std::string> layers;
    TouchRouter touches;
};

Screen::Screen() : _tools(new Tools) {
    Json layers;
    std::string problem;
    if (!ContentFiles::find("canvas_layers", ".json", problem).empty() &&
        ContentFiles::readJson("canvas_layers", layers)) {
        fromJson(_tools->layers, layers, {"canvas_layers"});
    }
    on(Game::current().phase(Phase::Draw), &Screen::layOut);
}

Screen::~Screen() {
    end();
    delete _tools;
}

Screen& Screen::current() {
    static PerGame<std::shared_ptr<Screen>> screen;
    if (!screen.get()) screen = std::make_shared<Screen>();
    return *screen.get();
}

Sprites& Screen::sprites() { return _tools->sprites ? *_tools->sprites : _tools->sprites.emplace(); }

Fonts& Screen::fonts() { return _tools->fonts ? *_tools->fonts : _tools->fonts.emplace(); }

Painter& Screen::painter() { return _tools->painter ? *_tools->painter : _tools->painter.emplace(sprites()); }

Rect Screen::area() const {
    const float width = clamp(_size.x, 0.f, _size.y * 3 / 4), height = clamp(_size.y, 0.f, _size.x * 21 / 9);
    return {(_size.x - width) / 2, (_size.y - height) / 2, width, height};
}

Rect Screen::safeArea() const { return _safeArea.intersection(area()); }

void Screen::resize(Vec2 size) { resize(size, {0, 0, size.x, size.y}); }

void Screen::resize(Vec2 size, const Rect& safeArea) {
    if (size == _size && safeArea == _safeArea) return;
    _size = size;
    _safeArea = safeArea;
    onResized();
}

void Screen::setView(const Matrix& toPixels) {
    if (toPixels == _view) return;
    _view = toPixels;
    for (Canvas* canvas : _canvases) {
        if (canvas->_space == CanvasSpace::World) canvas->setChanged();
    }
}

int Screen::placeOfLayer(std::string_view name) const {
    const auto& layers = _tools->layers;
    const auto found = std::ranges::find(layers, name);
    if (found != layers.end()) return int(found - layers.begin());
    if (name != "Default") logError("canvas_layers.json has no layer '{}'{}", name, didYouMean(name, layers));
    return 0;
}

void Screen::add(Canvas* canvas) {
    _canvases.push_back(canvas);
    _isSorted = _isComplete = false;
    if (canvas->_space == CanvasSpace::Screen) Rest::endByNews();
}

void Screen::remove(Canvas* canvas) {
    if (std::erase(_canvases, canvas)) _isComplete = false;
}

const std::vector<Canvas*>& Screen::canvases() {
    if (_isSorted) return _canvases;
    std::ranges::sort(_canvases, [](const Canvas* a, const Canvas* b) { return a->liesBehind(*b); });
    _isSorted = true;
    return _canvases;
}

void Screen::layOut() {
    // Layouts may move whole canvases, so all of them come first.
    for (size_t i = 0; i < _canvases.size(); ++i) {
        if (_canvases[i]->isChanged()) _canvases[i]->layOut();
    }
    for (Canvas* canvas : _canvases) {
        if (!canvas->isChanged()) continue;
        canvas->_isRecorded = canvas->_isChanged = false;
        canvas->_drawnPlace = canvas->object().placeVersion();
    }
}

void Screen::showOnly(Canvas* canvas) {
    _only = canvas;
    _isComplete = false;
}

bool Screen::isVeiled() const {
    return std::ranges::any_of(_canvases, [this](const Canvas* each) { return each->_isVeil && shows(*each); });
}

bool Screen::isChanged() const {
    if (!_isComplete || !_isSorted) return true;
    for (const Canvas* each : std::views::reverse(_canvases)) {
        if (!shows(*each)) continue;
        if (!each->_isRecorded || !each->_drawing->isWhole()) return true;
        if (each->_isVeil) return false;
    }
    return false;
}

const Canvas* Screen::cover() {
    const Canvas* cover = nullptr;
    for (const Canvas* canvas : canvases())
        if (canvas->coversAll() && shows(*canvas)) cover = canvas;
    return cover;
}

void Screen::draw(const RenderTarget& target) {
    layOut();
    _isComplete = true;
    painter().makeRoom();
    const Canvas* hindmost = cover();
    for (Canvas* canvas : canvases()) {
        if (!shows(*canvas)) continue;
        if (!canvas->_isRecorded || !canvas->_drawing->isWhole())
            canvas->record(painter(), hindmost && canvas != hindmost);
        canvas->_isRecorded = true;
        if (hindmost && canvas != hindmost) continue;
        hindmost = nullptr;
        painter().draw(*canvas->_drawing, target);
    }
}
