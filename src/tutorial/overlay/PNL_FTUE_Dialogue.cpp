#include "tutorial/overlay/PNL_FTUE_Dialogue.h"

#include <algorithm>
#include <cmath>

#include "engine/canvas/rectangle.h"
#include "engine/scene/template.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/audio/OneShot.h"
#include "ui/TollmarkPanelIds.h"
#include "ui/panels/UIPanelService.h"

CONTENT(PNL_FTUE_Dialogue, BASE(UIPanel), _dialogueBox, _text, _darkenator, _tapToGoOn, _voice, _hideAnimDurationSecs,
        _guideHeight, _clearance, _margin, _leastMargin)

void PNL_FTUE_Dialogue::ShowDialogue(UIPanelService& panels, LocID text, Vec2 position, bool showDarkenator) {
    auto* panel = dynamic_cast<PNL_FTUE_Dialogue*>(panels.LoadPanel(TollmarkPanelIds::FTUE_DIALOGUE));
    if (!panel) return;
    panel->_shrinking.stop();
    panel->_darkenator->setActive(showDarkenator);
    panel->_tapToGoOn->setActive(false);
    // A wide window is less high than the one for which the places were chosen.
    const float reach = (panel->object().rectangle()->size().y - panel->_dialogueBox->size().y) / 2;
    position.y = std::min(std::max(position.y, panel->_leastMargin - reach), reach - panel->_margin - panel->_guideHeight);
    panel->_dialogueBox->setAnchoredPosition(position);
    panel->_wantedHeight = position.y;
    panel->_hasSettled = false;
    SceneObject& box = panel->_dialogueBox->object();
    box.setActive(false);  // what it plays as it comes begins anew
    box.setLocalScale({1, 1, 1});
    panel->_text->Set(text);
    box.setActive(true);
    OneShot{box}.Play(panel->_voice);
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

void PNL_FTUE_Dialogue::KeepClearOf(const Rect& area) {
    const Rectangle& screen = *object().rectangle();
    const float half = _dialogueBox->size().y / 2, room = screen.size().y / 2 - _margin;
    // The nearest places of the box's middle on both sides.
    const float above = screen.toLocal(area.corner(1)).y + _clearance + half;
    const float below = screen.toLocal(area.corner(0)).y - _clearance - half - _guideHeight;
    if (_wantedHeight >= above || _wantedHeight <= below) return;
    const float lackAbove = above + half + _guideHeight - room, lackBelow = -room - (below - half);
    const bool goesUp =
        lackAbove <= 0 && lackBelow <= 0 ? above - _wantedHeight < _wantedHeight - below : lackAbove < lackBelow;
    _wantedHeight = goesUp ? above - std::max(lackAbove, 0.f) : below + std::max(lackBelow, 0.f);
}

void PNL_FTUE_Dialogue::Update() {
    static constexpr float sharePerSecond = 12;
    const Vec2 now = _dialogueBox->anchoredPosition();
    const bool glides = std::exchange(_hasSettled, true) && std::abs(_wantedHeight - now.y) > 1;
    const float share = glides ? std::min(1.f, sharePerSecond * float(Game::current().realFrameTime())) : 1;
    if (now.y != _wantedHeight) _dialogueBox->setAnchoredPosition({now.x, lerp(now.y, _wantedHeight, share)});
}
