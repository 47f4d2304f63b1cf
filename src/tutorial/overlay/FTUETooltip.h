#pragma once
#include "core/text/LocID.h"
#include "core/types/TutorialTypes.h"
#include "engine/base/scope.h"
#include "engine/scene/scene.h"
#include "tutorial/overlay/OverlayTypes.h"

class IPlayerDataService;
class ITimeService;
class UILocLabelTextMesh;

// Shows the text of a reminder in a bubble that follows a place. The bubble changes sides where it has no room, and
// disappears at a touch. The save notes when the bubble was seen.
class FTUETooltip : public Component {
public:
    // Shows a bubble, unless the bubble before it was shown only some seconds ago. The offset is the gap between the
    // bubble and its place, in canvas units.
    void ShowOnTarget(FTUEPlace place, FTUESoftReminderId id, Vec2 offset, TooltipPosition side, LocID text);
    void Hide();
    bool IsSeen() const { return _shownAt.has_value(); }

protected:
    void LateUpdate() override;
    void OnDisable() override { Hide(); }

    Ref<SceneObject> _body;           // holds the bubble and its stem
    Ref<Rectangle> _tooltipOffsetRT;  // the bubble
    Ref<Rectangle> _tooltipStemRT;    // its picture points down
    Ref<UILocLabelTextMesh> _tooltipText;
    float _secondsDelayBeforeShowingAfterPreviousTooltip = 10;
    float _minimumSecondsShowTime = 1;
    Vec2 _safeMargin{0.1f, 0.1f};  // the share of the canvas that stays free on each side

private:
    void Begin();
    void Stamp();
    void PlaceAt(Vec2 point);
    Vec2 ShiftIntoSafeArea(Vec2 middle) const;
    double SecondsSinceShown() const;

    Inject<ITimeService> _timeService;
    Inject<IPlayerDataService> _playerDataService;
    FTUEPlace _place;
    FTUESoftReminderId _id{};
    Vec2 _offset;
    TooltipPosition _side = TooltipPosition::None;  // None: there is no bubble to show
    std::optional<Vec2> _shownAt;
    std::optional<int64_t> _timeSinceLastTooltip;  // when the last bubble was shown, in ticks of the game's clock
    bool _hasBegun = false, _isStamped = false;
};
