#pragma once
#include "core/text/LocID.h"
#include "engine/animation/motions.h"
#include "engine/scene/scene.h"

class CanvasGroup;
class LockNote;
class UILocLabelTextMesh;

// The button of a tab at the bottom of the HUD (widget hud/Tab). It is locked, closed or open; an open tab is wider.
class HUDButton : public Component {
public:
    bool GetLockedState() const { return _buttonLocked; }
    // Locks or unlocks the tab. A locked tab shows the level that unlocks it, or `soonerSign` if something else can
    // unlock it earlier. If `unlockLevel` is negative, it shows "Soon". Pass 0 for a tab that is locked only during an
    // event: it then shows no text.
    void LockButton(bool lock, int unlockLevel);
    void TellWhereItOpens();
    void OpenButton(bool force);  // With `force`, the tab is resized without animation.
    void CloseButton(bool force);

protected:
    bool fadeContents = false;
    float openSize = 0, closeSize = 0;
    Timing transition;
    LocID opensSoonerWith;   // explains what can unlock the tab before its unlock level is reached; may be empty
    std::string soonerSign;  // shown instead of the unlock level if `opensSoonerWith` is set
    Ref<SceneObject> openGroup, closeGroup, lockedGroup;
    Ref<SceneObject> unlockedGroup;  // contains the badges, which are visible on open and closed tabs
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

// The event tab. It has a second set of visuals, which advertises a special event.
class HUDButtonLTE : public HUDButton {
public:
    bool IsSpecialLTE() const { return _isSpecialLTE; }
    void SetSpecialLTE(bool isSpecial);

protected:
    // The set of visuals that is not in use. SetSpecialLTE swaps it with the set in HUDButton.
    Ref<SceneObject> openSpecialGroup, closeSpecialGroup;
    Ref<CanvasGroup> openSpecialContentsGroup, closeSpecialContentsGroup;
    Ref<Rectangle> _verticalTransform;  // the element that moves up for a special event
    float _moveVerticalYPosUp = 0;

private:
    bool _isSpecialLTE = false;
};
