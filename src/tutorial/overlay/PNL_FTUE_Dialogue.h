#pragma once
#include "core/text/LocID.h"
#include "engine/animation/tween.h"
#include "engine/sound/id.h"
#include "ui/api/IOverlayPanel.h"
#include "ui/panels/UIPanel.h"

class UILocLabelTextMesh;

// The old guide and what he says. It takes no touches, and nobody waits for it.
class PNL_FTUE_Dialogue : public UIPanel, public IOverlayPanel {
public:
    // The position is that of the box, from the middle of the screen.
    static void ShowDialogue(UIPanelService& panels, LocID text, Vec2 position, bool showDarkenator);
    static void RunHideAnim(UIPanelService& panels);  // it shrinks, unless there is a new line meanwhile

    void KeepClearOf(const Rect& area);                    // in pixels: the box moves up or down when it lies too near
    void ShowTapToGoOn() { _tapToGoOn->setActive(true); }  // until the next line
    bool TakesBackKey() const override { return false; }

protected:
    void Update() override;

    Ref<Rectangle> _dialogueBox;
    Ref<UILocLabelTextMesh> _text;
    Ref<SceneObject> _darkenator;  // its own, behind the box
    Ref<SceneObject> _tapToGoOn;
    SoundId _voice;
    double _hideAnimDurationSecs = 0.2;
    // Canvas units: of the guide above the box, around a target for what points at it, and at the screen's two ends.
    float _guideHeight = 0, _clearance = 0, _topMargin = 0, _bottomMargin = 0;

private:
    float Lowest() const;  // that the middle of the box may lie
    float Highest() const;

    Motion _shrinking;
    float _wantedHeight = 0;
    bool _hasSettled = false;  // from then on it glides
};
