#pragma once
#include "ui/panels/UIPanelService.h"

class AndroidBackButtonService;
class GameStateService;
struct PlayEndLevelCelebrationEvent;
struct ProgramOptions;
enum class CanvasSpace;

struct UIHUDEvent {};  // makes the HUD return to the level tab

// Shows the game's screens and popups. Most are opened by messages, which can come from anywhere; see OpenedBy.h.
class TollmarkUIPanelService : public UIPanelService {
public:
    TollmarkUIPanelService();
    void Start() override;

    // Waits until the game state is MainGameplay, then calls `afterPopup`. Does not wait for popups that set no game
    // state, such as the settings.
    Task<> WaitForPopups(Callback<> afterPopup = {});
    // Returns whether no panel covers the level. Tutorial panels do not count, nor does the popup of an activated
    // ability.
    bool IsLevelSeen(std::vector<PanelID>* seen = nullptr) const;  // for `seen`, see NotShowingPanels
    static Task<> WaitUntilLevelIsSeen(Scope& scope);  // returns immediately if the scope has no panel service
    // Returns whether only panels from `allowed` are shown. When polling, pass the same `seen` list in each call. It
    // remembers the other panels that were open, so that the function returns true only once they have faded out.
    bool NotShowingPanels(const std::vector<PanelID>& allowed, std::vector<PanelID>* seen = nullptr) const;
    const UIPanelReference* FrontPanel() const;  // returns the front-most panel that handles the back key, or null
    PanelID GetHudActivePanel() const;           // returns the ID of the HUD's open tab

    void ReturnFromCelebration();  // call this when play continues after an end-of-level celebration

    // These functions show or hide all canvases, or only those in screen space or world space.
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
