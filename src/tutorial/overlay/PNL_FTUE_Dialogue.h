#pragma once
#include "core/text/LocID.h"
#include "engine/animation/tween.h"
#include "engine/sound/id.h"
#include "ui/api/IOverlayPanel.h"
#include "ui/panels/UIPanel.h"

class UILocLabelTextMesh;

// Shows the tutorial's guide and his dialogue box. The panel ignores touches.
class PNL_FTUE_Dialogue : public UIPanel, public IOverlayPanel {
public:
    // Shows one of the guide's lines. `position` is the offset of the dialogue box from the centre of the screen.
    static void ShowDialogue(UIPanelService& panels, LocID text, Vec2 position, bool showDarkenator);
    static void RunHideAnim(UIPanelService& panels);  // hides the guide, unless a new line interrupts the animation

    void KeepClearOf(const Rect& area);                    // moves the box away if it is too close to `area`, in pixels
    void ShowTapToGoOn() { _tapToGoOn->setActive(true); }  // shows the "tap to continue" hint until the next line
    bool TakesBackKey() const override { return false; }

protected:
    void Update() override;

    Ref<Rectangle> _dialogueBox;
    Ref<UILocLabelTextMesh> _text;
    Ref<SceneObject> _darkenator;  // the panel's own shade, behind the box
    Ref<SceneObject> _tapToGoOn;
    SoundId _voice;
    double _hideAnimDurationSecs = 0.2;
    // In canvas units: the height of the guide above the box, the clearance around a target for the hand or arrow, and
    // the margins at the top and bottom of the screen.
    float _guideHeight = 0, _clearance = 0, _topMargin = 0, _bottomMargin = 0;

private:
    float Lowest() const;  // the lowest position for the centre of the box
    float Highest() const;

    Motion _shrinking;
    float _wantedHeight = 0;
    // False until the first update after a new line. That update snaps the box into place; later ones move it smoothly.
    bool _hasSettled = false;
};
