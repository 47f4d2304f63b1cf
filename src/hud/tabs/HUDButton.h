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
    // An open one stays open, unless it is locked. A locked one names its level, or what opens it sooner; without a
    // level it says "Soon" (-1), or waits at home during an event (0) and says so when it is touched.
    void LockButton(bool lock, int unlockLevel);
    void TellWhereItOpens();
    void OpenButton(bool force);  // forced, it is there at once
    void CloseButton(bool force);

protected:
    bool fadeContents = false;
    float openSize = 0, closeSize = 0;
    Timing transition;
    LocID opensSoonerWith;   // a lesson, before its level
    std::string soonerSign;  // in place of the level
    Ref<SceneObject> openGroup, closeGroup, lockedGroup;
    Ref<SceneObject> unlockedGroup;  // badges, which lie over both looks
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

// The event's tab. It has a second pair of looks, with which a special event calls from outside.
class HUDButtonLTE : public HUDButton {
public:
    bool IsSpecialLTE() const { return _isSpecialLTE; }
    void SetSpecialLTE(bool isSpecial);

protected:
    // Of the mode that is not shown; the two pairs change places.
    Ref<SceneObject> openSpecialGroup, closeSpecialGroup;
    Ref<CanvasGroup> openSpecialContentsGroup, closeSpecialContentsGroup;
    Ref<Rectangle> _verticalTransform;  // stands higher in the special mode
    float _moveVerticalYPosUp = 0;

private:
    bool _isSpecialLTE = false;
};
