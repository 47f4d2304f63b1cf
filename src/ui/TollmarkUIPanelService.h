#pragma once
#include <map>

#include "engine/scene.h"
#include "engine/scope.h"
#include "engine/task.h"

class GameStateService;
struct ProgramOptions;

// Owns the screens and popups, and shows and hides them by their ids. The splash screen is there from the start. A
// panel that has no template yet stays away.
class TollmarkUIPanelService : public Living, public Startable {
public:
    TollmarkUIPanelService();
    void Start() override;

    void LoadPanel(const std::string& id);  // so that it is at hand when it is shown
    void Show(const std::string& id);
    void Hide(const std::string& id);
    void HideAllExcept(const std::string& id);
    template <class T>
    T* GetPanel() const {  // null while it is not loaded
        for (const auto& [id, panel] : _panels) {
            if (T* found = panel->template getBelow<T>()) return found;
        }
        return nullptr;
    }

    // Waits until the player is in the level and nothing lies over it.
    Task<> WaitForPopups(Callback<> afterPopup = {});

private:
    std::map<std::string, SceneObject*> _panels;  // that are loaded
    Inject<Scope> _scope;
    Inject<GameStateService> _gameStateService;
    Inject<ProgramOptions> _options;
};
