#pragma once
#include "core/text/LocID.h"
#include "core/types/TutorialTypes.h"
#include "engine/base/scope.h"
#include "engine/scene/scene.h"
#include "tutorial/overlay/OverlayTypes.h"

class IPlayerDataService;
class ITimeService;
class UILocLabelTextMesh;

// Shows a soft reminder's text in a bubble that follows its target. The bubble flips to the other side if it lacks
// room. Once it has been visible for a moment, any touch hides it. The save records when the bubble was shown.
class FTUETooltip : public Component {
public:
    // Shows a bubble, unless the previous one appeared only a few seconds ago. `offset` is the gap between the bubble
    // and its target, in canvas units.
    void ShowOnTarget(FTUEPlace place, FTUESoftReminderId id, Vec2 offset, TooltipPosition side, LocID text);
    void Hide();
    bool IsSeen() const { return _shownAt.has_value(); }

protected:
    void LateUpdate() override;
    void OnDisable() override { Hide(); }

    Ref<SceneObject> _body;           // the parent of the bubble and its stem
    Ref<Rectangle> _tooltipOffsetRT;  // the bubble
    Ref<Rectangle> _tooltipStemRT;    // the bubble's stem, whose sprite points down
    Ref<UILocLabelTextMesh> _tooltipText;
    float _secondsDelayBeforeShowingAfterPreviousTooltip = 10;
    float _minimumSecondsShowTime = 1;
    Vec2 _safeMargin{0.1f, 0.1f};  // the fraction of the canvas that is kept free on each side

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
    TooltipPosition _side = TooltipPosition::None;  // None: no bubble
    std::optional<Vec2> _shownAt;
    // When the most recent bubble appeared, in ticks of the game clock. Empty if there was none, or if it was hidden
    // too soon to be read.
    std::optional<int64_t> _lastShownTicks;
    bool _hasBegun = false, _isStamped = false;
};
