#pragma once
#include <span>

#include "engine/animation/tween.h"
#include "tutorial/overlay/OverlayTypes.h"
#include "ui/api/IOverlayPanel.h"
#include "ui/panels/UIPanel.h"

class Canvas;
class CanvasGroup;
class FTUEArrow;
class FTUEHand;
class FTUEShade;
class FTUETooltip;

// On an element: a hole around all that is in its parent leaves it out.
class IgnoreFTUEEncapsulation : public Component {};

// Lies over the game during the tutorial: a shade with holes, the hand, the arrow and the bubble. It keeps the finger
// from all of the interface, holes or not, so a step lifts above it what is to be pressed. The level is not its
// concern.
class PNL_FTUEDarkenator : public UIPanel, public IOverlayPanel {
public:
    static PNL_FTUEDarkenator& Of(UIPanelService& panels);  // throws when there is none

    FTUEHand& HandFTUE() const { return *_handFTUE; }
    FTUEArrow& ArrowFTUE() const { return *_arrowFTUE; }
    FTUETooltip& TooltipFTUE() const { return *_tooltipFTUE; }
    void HideHandArrowLine();
    void SetPressToSkipUIActive(bool active);

    const Canvas& OwnCanvas() const;
    int DarkenatorTargetCanvasSortingOrder() const { return _darkenatorTargetCanvasSortingOrder; }

    void SetDarkenatorType(DarkenatorType type);
    bool IsDark() const { return IsDark(_currentType); }  // else nothing is dimmed
    bool BlocksUnseen() const { return _currentType != DarkenatorType::None && !IsDark(); }
    bool TakesBackKey() const override { return _currentType != DarkenatorType::None; }

    // Each call makes holes in the shade, in pixels, and closes those of the call before.
    using MovingRect = std::function<std::optional<Rect>()>;
    void FollowWorldRects(std::vector<MovingRect> rects);  // the holes are somewhat larger
    void FocusWorldRects(std::span<const Rect> rects, DarkenatorType type);
    void FocusRect(const Rectangle& element, DarkenatorType type, bool encapsulateChildren);
    void ClearFocusTarget() { FollowWorldRects({}); }

protected:
    void OnInit() override;
    void OnTurnOff() override;
    void LateUpdate() override;

    Ref<CanvasGroup> _canvasGroup;  // around the shade alone
    Ref<FTUEShade> _shade;
    Ref<FTUEHand> _handFTUE;
    Ref<FTUEArrow> _arrowFTUE;
    Ref<FTUETooltip> _tooltipFTUE;
    Ref<SceneObject> _skipButton;  // may be missing
    int _darkenatorTargetCanvasSortingOrder = 98;
    Vec2 _darkenatorWorldRectBuffer{0.5f, 0.5f};  // by this share, holes in the level are larger
    Timing _fade, _opening;                       // of the shade, and of new holes

private:
    static bool IsDark(DarkenatorType type) {
        return type != DarkenatorType::None && type != DarkenatorType::Invisible && type != DarkenatorType::Closed;
    }

    DarkenatorType _currentType = DarkenatorType::None;
    std::vector<MovingRect> _followed;
    std::vector<Rect> _holes;
    Vec2 _holeScale;
    Motion _fading, _holeOpening;
};
