#include "debug/console/ConsoleView.h"

#include "engine/canvas/back_key.h"
#include "engine/canvas/button.h"
#include "engine/input/pointer.h"
#include "presentation/input/InputService.h"

CONTENT(ConsoleView, _opener, _tray, _tabs, _tabButtons, _lowShare, ACTION(UI_SetOpen), ACTION(UI_ShowTab),
        ACTION(UI_ToggleHeight))

ConsoleView* ConsoleView::Find() {
    for (SceneObject* root : sceneRoots()) {
        if (auto* view = root->get<ConsoleView>()) return view;
    }
    return nullptr;
}

void ConsoleView::Awake() {
    _backKey = object().get<BackKeyCatcher>();
    on(_backKey->onPressed, [this] { UI_SetOpen(false); });
    on(Game::current().phase(Phase::Input), &ConsoleView::HoldLevelStill);
    _tray->setAnchors({0, 0}, {1, _lowShare});
    UI_ShowTab(0);
    UI_SetOpen(false);
}

// Blocks level scrolling during a touch that began on the tray. The block includes the frame in which the finger is
// lifted, because momentum scrolling starts in that frame.
void ConsoleView::HoldLevelStill() {
    const Pointer& finger = Pointer::current();
    if (finger.pressed()) {
        const bool isOnTray = IsOpen() && _tray->contains(finger.position());
        _scrollBlock = isOnTray ? InputBlockerHolder(*InputService::BlockMapScroll) : InputBlockerHolder();
    } else if (!finger.held() && !finger.released()) {
        _scrollBlock = {};
    }
}

void ConsoleView::UI_SetOpen(bool isOpen) {
    _tray->object().setActive(isOpen);
    _opener->setActive(!isOpen);
    _backKey->setEnabled(isOpen);
}

void ConsoleView::UI_ShowTab(int tab) {
    for (size_t i = 0; i < _tabs.size(); ++i) {
        _tabs[i]->setActive(int(i) == tab);
        _tabButtons[i]->setSelected(int(i) == tab);
    }
}

void ConsoleView::UI_ToggleHeight() { _tray->setAnchors({0, 0}, {1, _tray->anchorMax().y < 1 ? 1 : _lowShare}); }
