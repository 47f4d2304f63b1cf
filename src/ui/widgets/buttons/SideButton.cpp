#include "ui/widgets/buttons/SideButton.h"

#include "engine/canvas/button.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "ui/widgets/LockNote.h"
#include "ui/widgets/NotificationIcon.h"

CONTENT(SideButton, _unlocked, _locked, _chip, _icon, _lockedIcon, _caption, _lockedCaption, _badge, _lockNote,
        ACTION(TellWhereItOpens))

void SideButton::SetIcon(std::string_view sprite) {
    _icon->setSprite(sprite);
    _lockedIcon->setSprite(sprite);
}

void SideButton::SetCaption(const LocStruct& text) {
    _chip->setActive(true);
    _caption->Set(text);
}

void SideButton::SetCaption(std::string_view text) {
    _chip->setActive(!text.empty());
    _caption->SetTextDirectly(text);
}

NotificationIcon& SideButton::Badge() const { return *_badge; }

void SideButton::TellWhereItOpens() { _lockNote->Tell(*_locked, _unlockLevel); }

void SideButton::SetLocked(bool isLocked, int unlockLevel) {
    _unlockLevel = unlockLevel;
    _unlocked->setActive(!isLocked);
    _locked->setActive(isLocked);
    object().get<Button>()->setInteractable(!isLocked);
    if (!isLocked) return;
    if (unlockLevel > 0)
        _lockedCaption->SetTextDirectly(format("<sprite name=flag> {}", unlockLevel));
    else
        _lockedCaption->Set(LocID("Tab_Soon"));
}
