#pragma once
#include "ui/panels/UIPanelService.h"

class AndroidBackButtonService;
class GameStateService;
struct PlayEndLevelCelebrationEvent;
struct ProgramOptions;
enum class CanvasSpace;

struct UIHUDEvent {};  // asks the HUD to go back to its main view

// The game's screens and popups. Most are opened by a message, which may come from anywhere; see OpenedBy.h.
class TollmarkUIPanelService : public UIPanelService {
public:
    TollmarkUIPanelService();
    void Start() override;

    // Waits until the player is in the level and nothing lies over it.
    Task<> WaitForPopups(Callback<> afterPopup = {});
    // Whether the player sees the level, if only in the shade of a lesson or behind a Wumble that has its moment.
    bool IsLevelSeen(std::vector<PanelID>* seen = nullptr) const;  // see NotShowingPanels
    static Task<> WaitUntilLevelIsSeen(Scope& scope);              // of the level; at once where there are no panels
    // Whether nothing is shown but these. Whoever asks in each frame hands over a list of his own: it notes the panels
    // that were in the way, and these must then have faded out, too.
    bool NotShowingPanels(const std::vector<PanelID>& allowed, std::vector<PanelID>* seen = nullptr) const;
    const UIPanelReference* FrontPanel() const;  // of those that the back key is for; null without any
    PanelID GetHudActivePanel() const;           // the screen that the HUD shows

    void ReturnFromCelebration();  // to a level that goes on

    // All canvases, those on the screen and those in the world.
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
