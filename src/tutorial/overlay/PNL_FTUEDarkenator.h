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

// Marks an element that does not count when a hole is made around its parent and the parent's children.
class IgnoreFTUEEncapsulation : public Component {};

// Lies over the game during the tutorial: a shade with holes, the hand, the arrow and the bubble. Unless its type is
// None, the overlay keeps touches from the interface, even in the holes. So a step raises an element above the overlay
// if the player must press it. What can be touched in the level is decided by the steps.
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
    bool IsDark() const { return IsDark(_currentType); }  // whether the screen is dimmed
    bool BlocksUnseen() const { return _currentType != DarkenatorType::None && !IsDark(); }
    bool TakesBackKey() const override { return _currentType != DarkenatorType::None; }

    // These functions make holes in the shade, and close the holes of the call before. Areas are in pixels.

    using MovingRect = std::function<std::optional<Rect>()>;
    void FollowWorldRects(std::vector<MovingRect> rects);  // the holes are somewhat larger than these areas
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
    Ref<SceneObject> _skipButton;  // may be missing
    int _darkenatorTargetCanvasSortingOrder = 98;
    Vec2 _darkenatorWorldRectBuffer{0.5f, 0.5f};  // the share by which a hole is larger than its target in the level
    Timing _fade, _opening;                       // how the shade fades, and how new holes open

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
