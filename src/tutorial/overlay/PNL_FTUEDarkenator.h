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

// A UI element with this component is ignored when the overlay fits a hole around the element's parent.
class IgnoreFTUEEncapsulation : public Component {};

// The tutorial's overlay: a shade with holes, the hand, the arrow and the bubble. Unless its type is None, it blocks
// touches on the UI, even in the holes. If the player must press a UI element, the step raises that element above the
// shade. The steps also decide what can be touched in the level.
class PNL_FTUEDarkenator : public UIPanel, public IOverlayPanel {
public:
    static PNL_FTUEDarkenator& Of(UIPanelService& panels);  // throws if there is none

    FTUEHand& HandFTUE() const { return *_handFTUE; }
    FTUEArrow& ArrowFTUE() const { return *_arrowFTUE; }
    FTUETooltip& TooltipFTUE() const { return *_tooltipFTUE; }
    void HideHandArrowLine();
    void SetPressToSkipUIActive(bool active);

    const Canvas& OwnCanvas() const;
    int DarkenatorTargetCanvasSortingOrder() const { return _darkenatorTargetCanvasSortingOrder; }

    void SetDarkenatorType(DarkenatorType type);
    bool IsDark() const { return IsDark(_currentType); }  // whether the screen is dimmed
    bool BlocksUnseen() const { return _currentType != DarkenatorType::None && !IsDark(); }
    bool TakesBackKey() const override { return _currentType != DarkenatorType::None; }

    // These functions cut holes in the shade, and close the previous ones. Areas are in pixels.

    using MovingRect = std::function<std::optional<Rect>()>;
    void FollowWorldRects(std::vector<MovingRect> rects);  // the holes are larger than these areas
    void FocusWorldRects(std::span<const Rect> rects, DarkenatorType type);
    void FocusRect(const Rectangle& element, DarkenatorType type, bool encapsulateChildren);
    void ClearFocusTarget() { FollowWorldRects({}); }

protected:
    void OnInit() override;
    void OnTurnOff() override;
    void LateUpdate() override;

    Ref<CanvasGroup> _canvasGroup;  // holds only the shade
    Ref<FTUEShade> _shade;
    Ref<FTUEHand> _handFTUE;
    Ref<FTUEArrow> _arrowFTUE;
    Ref<FTUETooltip> _tooltipFTUE;
    Ref<SceneObject> _skipButton;  // optional
    int _darkenatorTargetCanvasSortingOrder = 98;
    Vec2 _darkenatorWorldRectBuffer{0.5f, 0.5f};  // how much larger a hole is than its target, as a fraction
    Timing _fade, _opening;                       // animation timings: the shade's fade, and the opening of holes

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
