#pragma once
#include "core/util/FunctionRef.h"
#include "engine/base/scope.h"
#include "engine/scene/prefab.h"
#include "ui/panels/PanelSelector.h"
#include "ui/panels/QueuedPopupMessage.h"
#include "ui/panels/UIPanel.h"

struct UIPanelReference;
struct UIPanelSettings;

// Owns the screens and popups: creates them from their prefabs, shows and hides them, and queues popups that have to
// wait for others. If no panel has the given ID or tag, Show and Hide log an error and return null.
class UIPanelService : public LivingObject, public Startable {
public:
    explicit UIPanelService(const UIPanelSettings& settings);
    void Start() override;

    // Creates a panel in advance, or returns the existing one. If there is no such panel, returns null without logging
    // an error.
    UIPanel* LoadPanel(PanelID id);

    // Show, ShowOnly and Hide return the first of the selected panels. Hide skips panels that are not loaded, so it may
    // return null.
    UIPanel* Show(const PanelSelector& panels);
    UIPanel* ShowOnly(const PanelSelector& panels);
    // Calls `show`, and treats the panels that it opens as unprompted: they ignore taps until the player has had time
    // to see them. Returns false if nothing was opened.
    bool ShowUnasked(FunctionRef<void()> show);
    UIPanel* Hide(const PanelSelector& panels, const std::string& closeResult = UIPanel::PopupResult_Cancel);
    void HideAllExcept(const PanelSelector& panels);
    void HideAll();
    void HideTaggedExcept(PanelTag tag, PanelID kept);

    // These functions only find panels that are already loaded.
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
    bool PanelIsActive(PanelID id) const;  // also true during the opening and closing animations
    bool PanelsAnimating() const;
    const PanelSet& ActivePanels() const { return _activePanels; }  // panels that were shown and not hidden since
    SceneObject& DefaultCanvasTransform() const { return *_panelContainer; }  // the canvas that contains all panels

    // These functions manage popups, which may have to wait in a queue.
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
        std::unique_ptr<const QueuedPopupMessage> message;  // if set, delivered instead of `request`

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
    // Popups with "mustBeSeen" that were removed from the queue. They are queued again when the player is idle.
    std::vector<QueuedPopup> _passedOver;
    const UIPanel* _receiver = nullptr;  // the popup that is receiving its queued message; null once a popup is shown
    bool _isShowingNext = false;         // whether a queued popup is being opened
    bool _isShowingUnasked = false;
    int _appearances = 0;  // how often a panel has shown something new
};
