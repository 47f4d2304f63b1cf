#pragma once
#include "engine/scene/scene.h"
#include "localisation/LocStruct.h"

class Image;
class LockNote;
class NotificationIcon;
class UILocLabelTextMesh;

// A round button at the side of the level (widget SideButton), with a caption, a badge and a locked state.
class SideButton : public Component {
public:
    void SetIcon(std::string_view sprite);
    void SetCaption(const LocStruct& text);
    void SetCaption(std::string_view text);  // for a time or a number; an empty text hides the caption
    NotificationIcon& Badge() const;

    // A locked button shows the level that unlocks it, or "Soon" if `unlockLevel` is 0 or less. Tapping it only calls
    // TellWhereItOpens.
    void SetLocked(bool isLocked, int unlockLevel = 0);
    void TellWhereItOpens();

protected:
    Ref<SceneObject> _unlocked, _locked, _chip;
    Ref<Image> _icon, _lockedIcon;
    Ref<UILocLabelTextMesh> _caption, _lockedCaption;
    Ref<NotificationIcon> _badge;
    Ref<LockNote> _lockNote;

private:
    int _unlockLevel = 0;
};
