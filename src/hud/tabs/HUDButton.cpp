#include "hud/tabs/HUDButton.h"

#include <utility>

#include "engine/canvas/group.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "ui/widgets/LockNote.h"

CONTENT(HUDButton, fadeContents, openSize, closeSize, transition, opensSoonerWith, soonerSign, openGroup, closeGroup,
        lockedGroup, unlockedGroup, openContentsGroup, closeContentsGroup, lockedLabel, lockNote)
CONTENT(HUDButtonLTE, BASE(HUDButton), openSpecialGroup, closeSpecialGroup, openSpecialContentsGroup,
        closeSpecialContentsGroup, _verticalTransform, _moveVerticalYPosUp)

static constexpr double ContentsDelay = 0.1, ContentsSeconds = 0.2;

void HUDButton::LockButton(bool lock, int unlockLevel) {
    _buttonLocked = lock;
    _unlockLevel = unlockLevel;
    if (lock && OpensSooner())
        lockedLabel->SetTextDirectly(soonerSign);
    else if (lock && unlockLevel > 0)
        lockedLabel->SetTextDirectly(format("<sprite name=flag> {}", unlockLevel));
    else if (lock && unlockLevel < 0)
        lockedLabel->Set(LocID("Tab_Soon"));
    else if (lock)
        lockedLabel->SetTextDirectly("");
    ShowLook();
}

void HUDButton::TellWhereItOpens() {
    if (OpensSooner()) return lockNote->Tell(*lockedGroup, LocStruct(opensSoonerWith));
    if (_unlockLevel == 0) return lockNote->Tell(*lockedGroup, LocStruct(LocID("Lock_WaitsAtHome")));
    lockNote->Tell(*lockedGroup, _unlockLevel);
}

void HUDButton::OpenButton(bool force) {
    ChangeTo(true, force);
    punchScale(*this, openContentsGroup->object(), {.seconds = ContentsSeconds, .delay = ContentsDelay});
}

void HUDButton::CloseButton(bool force) { ChangeTo(false, force); }

void HUDButton::ChangeTo(bool isOpen, bool force) {
    _isOpen = isOpen;
    ShowLook();
    Rectangle& area = *object().rectangle();
    _resizing.stop();
    _resizing = tween(*this, transition, area.size().x, isOpen ? openSize : closeSize,
                      [&area](float width) { area.setWidth(width); });
    if (force) _resizing.finish();
    if (!fadeContents || force) return;
    CanvasGroup& contents = isOpen ? *openContentsGroup : *closeContentsGroup;
    contents.setAlpha(0);
    tween(*this, {.seconds = ContentsSeconds, .delay = ContentsDelay}, 0.f, 1.f,
          [&contents](float alpha) { contents.setAlpha(alpha); });
}

void HUDButton::ShowLook() {
    lockedGroup->setActive(_buttonLocked);
    unlockedGroup->setActive(!_buttonLocked);
    openGroup->setActive(!_buttonLocked && _isOpen);
    closeGroup->setActive(!_buttonLocked && !_isOpen);
}

static void TakeOver(Ref<SceneObject>& shown, Ref<SceneObject>& other) {
    other->setActive(shown->active());
    shown->setActive(false);
    std::swap(shown, other);
}

void HUDButtonLTE::SetSpecialLTE(bool isSpecial) {
    if (std::exchange(_isSpecialLTE, isSpecial) == isSpecial) return;
    TakeOver(openGroup, openSpecialGroup);
    TakeOver(closeGroup, closeSpecialGroup);
    std::swap(openContentsGroup, openSpecialContentsGroup);
    std::swap(closeContentsGroup, closeSpecialContentsGroup);
    if (!_verticalTransform) return;
    const Vec2 way{0, isSpecial ? _moveVerticalYPosUp : -_moveVerticalYPosUp};
    _verticalTransform->setAnchoredPosition(_verticalTransform->anchoredPosition() + way);
}
