#pragma once
#include "core/text/LocID.h"
#include "engine/animation/motions.h"
#include "engine/scene/scene.h"

class CanvasGroup;
class LockNote;
class UILocLabelTextMesh;

// A tab at the foot of the HUD (widget hud/Tab): locked, closed, or open and wider.
class HUDButton : public Component {
public:
    bool GetLockedState() const { return _buttonLocked; }
    // Locks or unlocks the tab. A locked tab shows the level that unlocks it, or the sign of something that unlocks it
    // sooner. If `unlockLevel` is -1, it shows "Soon". If `unlockLevel` is 0, it shows no text: the tab is only locked
    // while the player is in an event.
    void LockButton(bool lock, int unlockLevel);
    void TellWhereItOpens();
    void OpenButton(bool force);  // With `force`, the tab has its full width at once.
    void CloseButton(bool force);

protected:
    bool fadeContents = false;
    float openSize = 0, closeSize = 0;
    Timing transition;
    LocID opensSoonerWith;   // the text that says what opens the tab sooner than its level; may be empty
    std::string soonerSign;  // shown in place of the level
    Ref<SceneObject> openGroup, closeGroup, lockedGroup;
    Ref<SceneObject> unlockedGroup;  // holds the badges, which are seen on an open and on a closed tab
    Ref<CanvasGroup> openContentsGroup, closeContentsGroup;
    Ref<UILocLabelTextMesh> lockedLabel;
    Ref<LockNote> lockNote;

private:
    void ChangeTo(bool isOpen, bool force);
    void ShowLook();
    bool OpensSooner() const { return _unlockLevel > 0 && opensSoonerWith; }

    bool _buttonLocked = false, _isOpen = false;
    int _unlockLevel = 0;
    Motion _resizing;
};

// The event's tab. It has a second pair of looks, which invites the player to a special event.
class HUDButtonLTE : public HUDButton {
public:
    bool IsSpecialLTE() const { return _isSpecialLTE; }
    void SetSpecialLTE(bool isSpecial);

protected:
    // The looks that are not in use now. SetSpecialLTE swaps them with the looks in HUDButton.
    Ref<SceneObject> openSpecialGroup, closeSpecialGroup;
    Ref<CanvasGroup> openSpecialContentsGroup, closeSpecialContentsGroup;
    Ref<Rectangle> _verticalTransform;  // the part that stands higher in the special mode
    float _moveVerticalYPosUp = 0;

private:
    bool _isSpecialLTE = false;
};
