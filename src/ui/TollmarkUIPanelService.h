#pragma once
#include "ui/panels/UIPanelService.h"

class AndroidBackButtonService;
class GameStateService;
struct PlayEndLevelCelebrationEvent;
struct ProgramOptions;
enum class CanvasSpace;

struct UIHUDEvent {};  // asks the HUD to go back to its main view

// Shows the game's screens and popups. Most are opened by a message, which may come from anywhere; see OpenedBy.h.
class TollmarkUIPanelService : public UIPanelService {
public:
    TollmarkUIPanelService();
    void Start() override;

    // Waits until the game state is MainGameplay, and then calls `afterPopup`. Popups that set no game state, such as
    // the settings, are not waited for.
    Task<> WaitForPopups(Callback<> afterPopup = {});
    // Tells whether no panel hides the level. Panels of the tutorial do not count, nor does a Wumble that shows its
    // ability.
    bool IsLevelSeen(std::vector<PanelID>* seen = nullptr) const;  // see NotShowingPanels
    static Task<> WaitUntilLevelIsSeen(Scope& scope);              // returns at once if the scope has no panels
    // Tells whether only panels from `allowed` are shown. A caller that asks in each frame may keep a list `seen` and
    // pass it each time: the answer is then yes only when the other panels have also faded out.
    bool NotShowingPanels(const std::vector<PanelID>& allowed, std::vector<PanelID>* seen = nullptr) const;
    const UIPanelReference* FrontPanel() const;  // the front-most panel that takes the back key; null if none does
    PanelID GetHudActivePanel() const;           // returns the screen that the HUD shows

    void ReturnFromCelebration();  // call this when the level goes on after the celebration of its end

    // These functions show or hide canvases: all of them, or only those on the screen or those in the world.
    void ShowUI_All();
    void HideUI_All();
    void ShowUI_ScreenSpace();
    void HideUI_ScreenSpace();
    void ShowUI_WorldSpace();
    void HideUI_WorldSpace();

private:
    void OnBackButtonUsed();
    void PlayEndLevelCelebration(const PlayEndLevelCelebrationEvent&);

    Inject<AndroidBackButtonService> _androidBackButtonService;
    Inject<GameStateService> _gameStateService;
    Inject<ProgramOptions> _options;
};
