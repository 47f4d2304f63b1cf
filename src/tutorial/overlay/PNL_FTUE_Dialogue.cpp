#include "tutorial/overlay/PNL_FTUE_Dialogue.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/canvas/rectangle.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/audio/OneShotSoundPlayer.h"
#include "tutorial/api/TutorialPanelIds.h"
#include "ui/panels/UIPanelService.h"

CONTENT(PNL_FTUE_Dialogue, BASE(UIPanel), _dialogueBox, _text, _darkenator, _tapToGoOn, _voice, _hideAnimDurationSecs,
        _guideHeight, _clearance, _topMargin, _bottomMargin)

void PNL_FTUE_Dialogue::ShowDialogue(UIPanelService& panels, LocID text, Vec2 position, bool showDarkenator) {
    auto* panel = dynamic_cast<PNL_FTUE_Dialogue*>(panels.LoadPanel(TollmarkPanelIds::FTUE_DIALOGUE));
    if (!panel) return;
    panel->_shrinking.stop();
    panel->_darkenator->setActive(showDarkenator);
    panel->_tapToGoOn->setActive(false);
    panel->_wantedHeight = clamp(position.y, panel->Lowest(), panel->Highest());
    panel->_dialogueBox->setAnchoredPosition({position.x, panel->_wantedHeight});
    panel->_hasSettled = false;
    SceneObject& box = panel->_dialogueBox->object();
    box.setActive(false);  // so that its opening animation plays again
    box.setLocalScale({1, 1, 1});
    panel->_text->Set(text);
    box.setActive(true);
    OneShotSoundPlayer{box}.Play(panel->_voice);
    panels.Show(TollmarkPanelIds::FTUE_DIALOGUE);
}

void PNL_FTUE_Dialogue::RunHideAnim(UIPanelService& panels) {
    if (!panels.ActivePanels().Contains(TollmarkPanelIds::FTUE_DIALOGUE)) return;
    auto* panel = panels.GetPanel<PNL_FTUE_Dialogue>(TollmarkPanelIds::FTUE_DIALOGUE);
    if (!panel || panel->_shrinking.running()) return;
    panel->_shrinking = tween(*panel, {panel->_hideAnimDurationSecs, Ease::Linear}, Vec3{1, 1, 1}, Vec3(),
                              [panel](Vec3 scale) { panel->_dialogueBox->object().setLocalScale(scale); });
    panel->_shrinking.inRealTime().then([panel] { panel->PanelService().Hide(panel->PanelId()); });
}

float PNL_FTUE_Dialogue::Lowest() const {
    return (_dialogueBox->size().y - object().rectangle()->size().y) / 2 + _bottomMargin;
}

float PNL_FTUE_Dialogue::Highest() const {
    return (object().rectangle()->size().y - _dialogueBox->size().y) / 2 - _guideHeight - _topMargin;
}

void PNL_FTUE_Dialogue::KeepClearOf(const Rect& area) {
    const Rectangle& screen = *object().rectangle();
    const float half = _dialogueBox->size().y / 2;
    // The closest heights for the centre of the box, above and below the area.
    const float above = screen.toLocal(area.corner(1)).y + _clearance + half;
    const float below = screen.toLocal(area.corner(0)).y - _clearance - half - _guideHeight;
    if (_wantedHeight >= above || _wantedHeight <= below) return;
    const float lackAbove = above - Highest(), lackBelow = Lowest() - below;
    const bool bothFit = lackAbove <= 0 && lackBelow <= 0;
    const bool goesUp = bothFit ? above - _wantedHeight < _wantedHeight - below : lackAbove < lackBelow;
    _wantedHeight = clamp(goesUp ? above : below, Lowest(), Highest());
}

void PNL_FTUE_Dialogue::Update() {
    static constexpr float sharePerSecond = 12;
    _wantedHeight = clamp(_wantedHeight, Lowest(), Highest());  // the window may have been resized
    const Vec2 now = _dialogueBox->anchoredPosition();
    const bool glides = std::exchange(_hasSettled, true) && std::abs(_wantedHeight - now.y) > 1;
    const float share = glides ? std::min(1.f, sharePerSecond * float(Game::current().realFrameTime())) : 1;
    if (now.y != _wantedHeight) _dialogueBox->setAnchoredPosition({now.x, lerp(now.y, _wantedHeight, share)});
}
