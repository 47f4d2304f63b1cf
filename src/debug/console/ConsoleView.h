#pragma once
#include "engine/canvas/rectangle.h"
#include "engine/scene/prefab.h"
#include "presentation/api/InputBlocks.h"

class BackKeyCatcher;
class Button;

// The testers' console on the screen: a button at the edge, and the tray with two tabs that it opens. It is no panel,
// so it stays when panels are hidden.
class ConsoleView : public Component {
public:
    static ConsoleView* Find();  // returns null for players, who have no console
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
    float _lowShare = 0.55f;  // the share of the screen's height that the tray takes while it is low

private:
    void HoldLevelStill();

    Ref<BackKeyCatcher> _backKey;
    InputBlockerHolder _scrollBlock;  // keeps the level from scrolling while a finger is on the tray
};
