#pragma once
#include "core/text/LocID.h"
#include "engine/animation/tween.h"
#include "engine/sound/id.h"
#include "ui/api/IOverlayPanel.h"
#include "ui/panels/UIPanel.h"

class UILocLabelTextMesh;

// Shows the guide of the tutorial and what he says. The panel takes no touches.
class PNL_FTUE_Dialogue : public UIPanel, public IOverlayPanel {
public:
    // Shows a line of the guide. `position` is that of the box, from the middle of the screen.
    static void ShowDialogue(UIPanelService& panels, LocID text, Vec2 position, bool showDarkenator);
    static void RunHideAnim(UIPanelService& panels);  // hides the guide, unless a new line comes meanwhile

    void KeepClearOf(const Rect& area);                    // moves the box away if it lies too near this area (pixels)
    void ShowTapToGoOn() { _tapToGoOn->setActive(true); }  // shown until the next line
    bool TakesBackKey() const override { return false; }

protected:
    void Update() override;

    Ref<Rectangle> _dialogueBox;
    Ref<UILocLabelTextMesh> _text;
    Ref<SceneObject> _darkenator;  // the panel's own shade, behind the box
    Ref<SceneObject> _tapToGoOn;
    SoundId _voice;
    double _hideAnimDurationSecs = 0.2;
    // In canvas units: the height of the guide above the box, the room around a target for the hand or arrow, and the
    // margins at the top and bottom of the screen.
    float _guideHeight = 0, _clearance = 0, _topMargin = 0, _bottomMargin = 0;

private:
    float Lowest() const;  // the lowest height for the middle of the box
    float Highest() const;

    Motion _shrinking;
    float _wantedHeight = 0;
    bool _hasSettled = false;  // the box has its first place, and glides from now on
};
