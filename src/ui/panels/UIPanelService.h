#pragma once
#include "core/util/FunctionRef.h"
#include "engine/base/scope.h"
#include "engine/scene/prefab.h"
#include "ui/panels/PanelSelector.h"
#include "ui/panels/QueuedPopupMessage.h"
#include "ui/panels/UIPanel.h"

struct UIPanelReference;
struct UIPanelSettings;

// Owns the screens and popups: makes them from their prefabs, shows and hides them, and lets popups wait for one
// another. For an id or tag that no panel has, Show and Hide return null and write a line into the log.
class UIPanelService : public LivingObject, public Startable {
public:
    explicit UIPanelService(const UIPanelSettings& settings);
    void Start() override;

    // Makes a panel ahead of time. Returns null, without a line in the log, if there is no such panel.
    UIPanel* LoadPanel(PanelID id);

    // Show, ShowOnly and Hide return the first of the chosen panels.
    UIPanel* Show(const PanelSelector& panels);
    UIPanel* ShowOnly(const PanelSelector& panels);
    // Calls `show`. Panels that this opens count as unasked: they take no tap that was made before they could be seen.
    // Returns false when nothing has opened.
    bool ShowUnasked(FunctionRef<void()> show);
    UIPanel* Hide(const PanelSelector& panels, const std::string& closeResult = UIPanel::PopupResult_Cancel);
    void HideAllExcept(const PanelSelector& panels);
    void HideAll();
    void HideTaggedExcept(PanelTag tag, PanelID kept);

    // These functions find only panels that are loaded already.
    UIPanel* GetPanel(PanelID id) const;
    template <class T>
    T* GetPanel(PanelID id) const {
        return dynamic_cast<T*>(GetPanel(id));
    }
    template <class T>
    T* GetPanel() const {
        for (UIPanel* panel : _loadedPanels) {
            if (T* found = dynamic_cast<T*>(panel)) return found;
        }
        return nullptr;
    }
    template <class T>
    std::vector<T*> GetPanels() const {
        std::vector<T*> all;
        for (UIPanel* panel : _loadedPanels) {
            if (T* found = dynamic_cast<T*>(panel)) all.push_back(found);
        }
        return all;
    }
    bool PanelIsActive(PanelID id) const;  // also true while the panel comes or goes
    bool PanelsAnimating() const;
    const PanelSet& ActivePanels() const { return _activePanels; }  // panels that were shown, and not hidden since
    SceneObject& DefaultCanvasTransform() const { return *_panelContainer; }  // the canvas that all panels lie on

    // These functions deal with popups, which may have to wait for their turn.
    void ShowPopup(UIPanel& popup, const PopupSettings& request);
    void RemovePanelFromPopupQueue(PanelID id);
    bool AnyPopupIsActive() const;

protected:
    const UIPanelSettings& _settings;

private:
    friend class UIPanel;
    friend class QueuedPopupMessage;
    struct QueuedPopup {
        UIPanel* popup;
        PopupSettings request;
        std::unique_ptr<const QueuedPopupMessage> message;  // makes the request when its turn comes

        void Drop() const;
    };

    std::vector<const UIPanelReference*> Find(const PanelSelector& panels) const;
    UIPanel* GetPanel(const UIPanelReference& reference) const;
    UIPanel* Load(const UIPanelReference& reference);
    void ShowNextPopup();
    void PassOver(std::vector<QueuedPopup> waiting);
    void AskAgain();

    Inject<Scope> _scope;
    SceneObject* _panelContainer;
    std::vector<UIPanel*> _loadedPanels;
    PanelSet _activePanels;
    std::vector<QueuedPopup> _popupQueue;
    std::vector<QueuedPopup> _passedOver;  // popups that must be seen: they come again when the player is free
    const UIPanel* _receiver = nullptr;    // the popup that gets its waiting message; null once a popup is shown
    bool _isShowingNext = false;           // a popup that has waited is being opened
    bool _isShowingUnasked = false;
    int _appearances = 0;  // how often something new was shown, since the program began
};
