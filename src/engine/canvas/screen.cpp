#include "engine/canvas/screen.h"

#include <algorithm>
#include <memory>
#include <optional>
#include <utility>

#include "engine/base/game.h"
#include "engine/base/log.h"
#include "engine/base/one_per_game.h"
#include "engine/canvas/backdrop.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/touch.h"
#include "engine/data/content.h"
#include "engine/draw/painter.h"
#include "engine/draw/sprites.h"
#include "engine/platform/frame_pace.h"
#include "engine/text/fonts.h"

// The sprites, fonts and painter are created on demand. Most tests have no graphics device, which the painter needs.
struct Screen::Tools {
    std::optional<SpriteLibrary> sprites;
    std::optional<Fonts> fonts;
    std::optional<Painter> painter;
    std::vector<std::string> layers;
    TouchRouter touches;
    struct {
        const RenderTarget* target = nullptr;
        int width = 0, height = 0;
        PixelRegion changes;            // what has changed since the last `compose`
        const Canvas* cover = nullptr;  // `cover` and `behind` are those of the last `compose`
        const Backdrop* behind = nullptr;
        std::vector<Rect> areas, areasAbove;  // the areas to redraw, and a scratch list used to collect them
    } composed;
};

Screen::Screen() : _tools(std::make_unique<Tools>()) {
    Json layers;
    std::string problem;
    if (!ContentFiles::find("canvas_layers", ".json", problem).empty() &&
        ContentFiles::readJson("canvas_layers", layers)) {
        fromJson(_tools->layers, layers, {"canvas_layers"});
    }
    on(Game::current().phase(Phase::Draw), &Screen::layOut);
}

Screen::~Screen() { end(); }

Screen& Screen::current() { return onePerGame<Screen>(); }

SpriteLibrary& Screen::sprites() { return _tools->sprites ? *_tools->sprites : _tools->sprites.emplace(); }

Fonts& Screen::fonts() { return _tools->fonts ? *_tools->fonts : _tools->fonts.emplace(); }

Painter& Screen::painter() { return _tools->painter ? *_tools->painter : _tools->painter.emplace(sprites()); }

bool Screen::isDrawn() const { return _tools->painter.has_value(); }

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
    // Redraw everything: the target may have been recreated, even if it has the same size as at the previous `compose`.
    _tools->composed.changes.add(PixelRegion::everywhere);
    // Free the images of the old size first, or they would still take up space in the atlas while the new ones are
    // created.
    for (Canvas* canvas : _canvases) canvas->_drawing.reset();
    onResized();
}

void Screen::setView(const Matrix& toPixels) {
    // The minimum speed at which the world counts as moving, in screen heights per second. Anything faster has moved
    // away by the time a finger aimed at it touches the screen.
    static constexpr float fast = 0.15f;
    if (toPixels == _view) return;
    if (length(toPixels.at - _view.at) > fast * _size.y * float(Game::current().realFrameTime()))
        _worldMoved = Game::current().realTime();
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
    _isSorted = false;
    if (canvas->_space == CanvasSpace::Screen) Rest::endByNews();
}

void Screen::remove(Canvas* canvas) {
    if (!std::erase(_canvases, canvas)) return;
    if (canvas->_drawing) canvas->_drawing->addAll(_tools->composed.changes);
    if (canvas->_space == CanvasSpace::Screen && canvas->takesPresses()) onUncovered();
}

void Screen::sort() {
    _isSorted = false;
    _tools->composed.changes.add(PixelRegion::everywhere);
}

const std::vector<Canvas*>& Screen::canvases() {
    if (_isSorted) return _canvases;
    std::ranges::sort(_canvases, [](const Canvas* a, const Canvas* b) { return a->liesBehind(*b); });
    _isSorted = true;
    return _canvases;
}

void Screen::layOut() {
    // All canvases are laid out first, because a layout may move other canvases.
    for (size_t i = 0; i < _canvases.size(); ++i) {
        if (_canvases[i]->isChanged()) _canvases[i]->layOut();
    }
    for (Canvas* canvas : _canvases) {
        if (!canvas->isChanged()) continue;
        canvas->_isRecorded = canvas->_isChanged = false;
        canvas->_drawnVersion = canvas->object().placeVersion();
        if (!canvas->_drawing && isDrawn() && shows(*canvas)) canvas->prefetch(painter());
    }
}

void Screen::showOnly(Canvas* canvas) {
    _only = canvas;
    _tools->composed.changes.add(PixelRegion::everywhere);
}

const Canvas* Screen::veil() {
    const Canvas* veil = nullptr;
    for (const Canvas* canvas : canvases())
        if (canvas->_isVeil && shows(*canvas)) veil = canvas;
    return veil;
}

bool Screen::isBackgroundDue() { return !veil() || Game::current().realTime() - _backgroundDrawn > 0.095; }

const Canvas* Screen::cover() {
    const Canvas* cover = nullptr;
    for (const Canvas* canvas : canvases())
        if (canvas->coversAll() && shows(*canvas)) cover = canvas;
    return cover;
}

void Screen::drawAnew(const Rect& area) { _tools->composed.changes.add(area); }

// Returns the height in pixels of the opaque strip at the bottom of the screen, such as the tab bar, or 0 if there is
// none.
float Screen::solidFoot() {
    float foot = 0;
    for (const Canvas* canvas : canvases())
        if (shows(*canvas)) foot = std::max(foot, canvas->_drawing->solidFoot(_tools->composed.width));
    return foot;
}

static void keepRows(std::vector<Rect>& areas, float first, float end) {
    for (Rect& area : areas) area = area.intersection({area.x, first, area.width, end - first});
    std::erase_if(areas, [](const Rect& area) { return area.height <= 0; });
}

bool Screen::compose(Backdrop& behind, const RenderTarget& target) {
    auto& [targetBefore, width, height, changes, coverBefore, behindBefore, areas, areasAbove] = _tools->composed;
    if (targetBefore != &target || width != target.width() || height != target.height()) {
        targetBefore = &target;
        width = target.width();
        height = target.height();
        changes.clear(width, height);
        changes.add(PixelRegion::everywhere);
    }
    record();
    const Canvas* cover = this->cover();
    const bool isSameCover = std::exchange(coverBefore, cover) == cover;
    const bool isSameBehind = std::exchange(behindBefore, &behind) == &behind;
    if (!isSameCover || !isSameBehind) changes.add(PixelRegion::everywhere);
    // Changes to the backdrop are not visible behind the opaque strip at the bottom of the screen.
    const float foot = !cover && behind.keepsToAreas(target) ? solidFoot() : 0;
    changes.list(areas);
    keepRows(areas, 0, foot);
    if (!cover)
        for (const Rect& area : behind.changed()) changes.add(area);
    changes.list(areasAbove);
    keepRows(areasAbove, foot, float(height));
    areas.insert(areas.end(), areasAbove.begin(), areasAbove.end());
    if (areas.empty()) return false;
    changes.clear(width, height);
    if (!cover) behind.show(areas, target);
    draw(target, areas);
    return true;
}

void Screen::draw(const RenderTarget& target) {
    record();
    const Rect all{0, 0, float(target.width()), float(target.height())};
    draw(target, {&all, 1});
}

// Updates the drawings of the canvases that are shown.
void Screen::record() {
    layOut();
    painter().makeRoom();
    const bool isBackgroundDue = this->isBackgroundDue();
    if (isBackgroundDue) _backgroundDrawn = Game::current().realTime();
    recordChanged(isBackgroundDue);
    // Drawings whose images were evicted from the atlas are recorded again.
    if (painter().hasEvictedPictures()) recordChanged(isBackgroundDue);
}

void Screen::recordChanged(bool isBackgroundDue) {
    PixelRegion unseen, &changes = _tools->composed.changes;
    const Canvas *cover = this->cover(), *veil = isBackgroundDue ? nullptr : this->veil();
    bool isCovered = cover, isVeiled = veil;  // they become false where the loop reaches `cover` and `veil`
    for (Canvas* canvas : canvases()) {
        if (canvas == cover) isCovered = false;
        if (canvas == veil) isVeiled = false;
        if (!shows(*canvas)) continue;
        const bool isWhole = canvas->_drawing && canvas->_drawing->isWhole();
        if (canvas->_drawing && !isWhole) canvas->_drawing->addAll(changes);
        if (!isWhole || (!canvas->_isRecorded && !isVeiled)) {
            canvas->record(painter(), isCovered, isCovered ? unseen : changes);
            canvas->_isRecorded = true;
        }
        if (!isCovered && !isVeiled) canvas->_drawing->addTexturedAreas(changes);
    }
}

void Screen::draw(const RenderTarget& target, std::span<const Rect> areas) {
    const Canvas* cover = this->cover();
    bool isCovered = cover;
    for (const Canvas* canvas : canvases()) {
        if (canvas == cover) isCovered = false;
        if (!isCovered && shows(*canvas)) painter().draw(*canvas->_drawing, target, areas);
    }
}
