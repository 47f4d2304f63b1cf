#include "tutorial/overlay/PNL_FTUEDarkenator.h"

#include "engine/base/error.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/group.h"
#include "engine/scene/prefab.h"
#include "tutorial/api/TutorialPanelIds.h"
#include "tutorial/overlay/FTUEArrow.h"
#include "tutorial/overlay/FTUEShade.h"
#include "tutorial/overlay/FTUETooltip.h"
#include "ui/panels/UIPanelService.h"
#include "ui/pointers/FTUEHand.h"

CONTENT(IgnoreFTUEEncapsulation)
CONTENT(PNL_FTUEDarkenator, BASE(UIPanel), _canvasGroup, _shade, _handFTUE, _arrowFTUE, _tooltipFTUE, _skipButton,
        _darkenatorTargetCanvasSortingOrder, _darkenatorWorldRectBuffer, _fade, _opening)

PNL_FTUEDarkenator& PNL_FTUEDarkenator::Of(UIPanelService& panels) {
    auto* overlay = panels.GetPanel<PNL_FTUEDarkenator>(TollmarkPanelIds::FTUE_DARKENATOR);
    if (!overlay) throw Error("Could not locate PNL_FTUEDarkenator");
    return *overlay;
}

const Canvas& PNL_FTUEDarkenator::OwnCanvas() const { return *object().get<Canvas>(); }

void PNL_FTUEDarkenator::OnInit() {
    for (const SceneObject* pointer : {&_arrowFTUE->object(), &_handFTUE->object()})
        pointer->get<Canvas>()->setOrder(_darkenatorTargetCanvasSortingOrder + 1);
}

// Stops blocking touches at once, while the shade is still fading out.
void PNL_FTUEDarkenator::OnTurnOff() {
    SetDarkenatorType(DarkenatorType::None);
    HideHandArrowLine();
    _tooltipFTUE->Hide();
    ClearFocusTarget();
}

void PNL_FTUEDarkenator::HideHandArrowLine() {
    _handFTUE->Hide();
    _arrowFTUE->Hide();
}

void PNL_FTUEDarkenator::SetPressToSkipUIActive(bool active) {
    if (_skipButton) _skipButton->setActive(active);
}

void PNL_FTUEDarkenator::SetDarkenatorType(DarkenatorType type) {
    _currentType = type;
    _canvasGroup->setBlocksTouches(type != DarkenatorType::None);
    // A touch on an Invisible overlay is meant for the game, which receives it once the overlay is gone.
    if (type == DarkenatorType::Invisible)
        _canvasGroup->setLeaving();
    else
        _canvasGroup->setInteractable(true);
    const float alpha = IsDark(type) ? 1 : 0;
    _fading.stop();
    _fading = tween(*this, _fade, _canvasGroup->alpha(), alpha, [this](float now) { _canvasGroup->setAlpha(now); });
}

void PNL_FTUEDarkenator::FollowWorldRects(std::vector<MovingRect> rects) {
    _followed = std::move(rects);
    _holeOpening.stop();
    _holeScale = {};
    if (!_followed.empty())
        _holeOpening = tween(*this, _opening, Vec2(), Vec2{1, 1} + _darkenatorWorldRectBuffer,
                             [this](Vec2 now) { _holeScale = now; });
}

void PNL_FTUEDarkenator::FocusWorldRects(std::span<const Rect> rects, DarkenatorType type) {
    std::vector<MovingRect> still;
    for (const Rect& rect : rects) still.emplace_back([rect] { return rect; });
    FollowWorldRects(std::move(still));
    SetDarkenatorType(type);
}

static Rect PixelsOfElement(const Rectangle& element, bool withChildren) {
    const Vec2 low = element.toScreen(element.rect().corner(0)),
               size = element.toScreen(element.rect().corner(2)) - low;
    Rect area{low.x, low.y, size.x, size.y};
    if (!withChildren) return area;
    for (const SceneObject* child : element.object().children()) {
        if (child->active() && child->rectangle() && !child->get<IgnoreFTUEEncapsulation>())
            area = Around(area, PixelsOfElement(*child->rectangle(), true));
    }
    return area;
}

void PNL_FTUEDarkenator::FocusRect(const Rectangle& element, DarkenatorType type, bool encapsulateChildren) {
    ClearFocusTarget();
    _holeScale = {1, 1};
    _followed.emplace_back([element = Ref<const Rectangle>(&element), encapsulateChildren] {
        return element ? std::optional(PixelsOfElement(*element, encapsulateChildren)) : std::nullopt;
    });
    SetDarkenatorType(type);
}

void PNL_FTUEDarkenator::LateUpdate() {
    _holes.clear();
    if (_currentType == DarkenatorType::Normal || _currentType == DarkenatorType::Retain) {
        for (const MovingRect& followed : _followed) {
            const auto rect = followed();
            if (!rect) continue;
            const Vec2 size = rect->size() * _holeScale, corner = rect->center() - size / 2;
            _holes.push_back({corner.x, corner.y, size.x, size.y});
        }
    }
    _shade->SetHoles(_holes);
}
