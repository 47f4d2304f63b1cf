#pragma once
#include "engine/canvas/rectangle.h"
#include "engine/scene/prefab.h"
#include "presentation/api/InputBlocks.h"

class BackKeyCatcher;
class Button;

// The debug console: a button at the edge of the screen opens a tray with two tabs. The console is not a UIPanel, so it
// stays visible when panels are hidden.
class ConsoleView : public Component {
public:
    static ConsoleView* Find();  // returns null if there is no console, as for normal players
    bool IsOpen() const { return _tray->object().active(); }

protected:
    void Awake() override;
    void UI_SetOpen(bool isOpen);
    void UI_ShowTab(int tab);
    void UI_ToggleHeight();

    Ref<SceneObject> _opener;
    Ref<Rectangle> _tray;
    std::vector<Ref<SceneObject>> _tabs;
    std::vector<Ref<Button>> _tabButtons;
    float _lowShare = 0.55f;  // height of the tray when it is not full-screen, as a fraction of the screen height

private:
    void HoldLevelStill();

    Ref<BackKeyCatcher> _backKey;
    InputBlockerHolder _scrollBlock;  // blocks level scrolling during a touch that began on the tray
};
