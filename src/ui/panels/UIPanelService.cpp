#include "ui/panels/UIPanelService.h"

#include <algorithm>
#include <chrono>
#include <utility>

#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/base/scoped_flag.h"
#include "engine/canvas/canvas.h"
#include "ui/panels/UIPanelSettings.h"

UIPanelService::UIPanelService(const UIPanelSettings& settings)
    : _settings(settings), _panelContainer(new SceneObject(*_scope, "Panels")) {
    _panelContainer->add<Canvas>();
}

void UIPanelService::Start() {
    if (!_settings.LoadPanelsOnDemand) {
        for (const UIPanelReference& reference : _settings.PanelTemplates) Load(reference);
    }
    if (_settings.StartupPanel) Show(_settings.StartupPanel);
}

std::vector<const UIPanelReference*> UIPanelService::Find(const PanelSelector& panels) const {
    std::vector<const UIPanelReference*> found;
    for (const UIPanelReference& reference : _settings.PanelTemplates) {
        if (panels.Includes(reference)) found.push_back(&reference);
    }
    if (found.empty()) logError("[UIPanelService] Could not find any panel with {}", panels.ToString());
    return found;
}

UIPanel* UIPanelService::GetPanel(const UIPanelReference& reference) const {
    const auto found = std::ranges::find(_loadedPanels, &reference, &UIPanel::_reference);
    return found == _loadedPanels.end() ? nullptr : *found;
}

UIPanel* UIPanelService::GetPanel(PanelID id) const {
    const auto found = std::ranges::find_if(_loadedPanels, [id](UIPanel* p) { return p->_reference->panelID == id; });
    return found == _loadedPanels.end() ? nullptr : *found;
}

UIPanel* UIPanelService::LoadPanel(PanelID id) {
    const auto found = std::ranges::find(_settings.PanelTemplates, id, &UIPanelReference::panelID);
    return found == _settings.PanelTemplates.end() ? nullptr : Load(*found);
}

// Creates a panel inside an inactive holder, so that its components are not enabled before the panel is shown.
UIPanel* UIPanelService::Load(const UIPanelReference& reference) {
    if (UIPanel* loaded = GetPanel(reference)) return loaded;
    const auto start = std::chrono::steady_clock::now();
    const std::string id = reference.panelID.ToString();
    SceneObject& holder = _panelContainer->addChild(id);
    holder.setActive(false);
    UIPanel* panel = nullptr;
    try {
        panel = spawn("panels/" + id, *_scope, &holder).get<UIPanel>();
        if (!panel) throw Error("its prefab has no UIPanel");
        SceneObject& object = panel->object();
        object.setActive(false);
        holder.setActive(true);
        Canvas& canvas = object.get<Canvas>() ? *object.get<Canvas>() : object.add<Canvas>();
        canvas.setOrder(1 + int(&reference - _settings.PanelTemplates.data()));
        _loadedPanels.push_back(panel);
        panel->Init(*this, reference);
    } catch (const std::exception& error) {
        logError("[UIPanelService] {} cannot be made: {}", id, error.what());
        std::erase(_loadedPanels, panel);
        holder.destroy();
        return nullptr;
    }
    if (_settings.LogInstantiationTimes) {
        const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
        logInfo("UIPanelService@ Finished instantiating panel {}, took {:.0f}ms", id, time.count());
    }
    return panel;
}

UIPanel* UIPanelService::Show(const PanelSelector& panels) {
    UIPanel* first = nullptr;
    for (const UIPanelReference* reference : Find(panels)) {
        UIPanel* panel = Load(*reference);
        if (!panel) continue;
        if (!first) first = panel;
        _activePanels.Add(reference->panelID);
        panel->Show();
    }
    return first;
}

UIPanel* UIPanelService::ShowOnly(const PanelSelector& panels) {
    for (PanelID id : PanelSet(_activePanels)) {
        UIPanel* panel = GetPanel(id);
        if (!panels.Includes(*panel->_reference) && !panel->IgnoreAutoHide()) Hide(id);
    }
    return Show(panels);
}

bool UIPanelService::ShowUnasked(FunctionRef<void()> show) {
    const int before = _appearances;
    const ScopedFlag unasked(_isShowingUnasked);
    show();
    return _appearances > before;
}

UIPanel* UIPanelService::Hide(const PanelSelector& panels, const std::string& closeResult) {
    UIPanel* first = nullptr;
    for (const UIPanelReference* reference : Find(panels)) {
        UIPanel* panel = GetPanel(*reference);
        if (!panel) continue;
        if (!first) first = panel;
        _activePanels.Remove(reference->panelID);  // before Hide, because listeners may show the panel again
        panel->Hide(closeResult);
    }
    return first;
}

void UIPanelService::HideAll() { HideAllExcept(std::initializer_list<PanelID>{}); }

// Empties the popup queue first; otherwise, each popup that closes would open the next one.
void UIPanelService::HideAllExcept(const PanelSelector& panels) {
    std::vector<QueuedPopup> waiting = std::exchange(_popupQueue, {});
    const auto loaded = _loadedPanels;
    for (UIPanel* panel : loaded) {
        if (!panels.Includes(*panel->_reference)) Hide(panel->PanelId());
    }
    PassOver(std::move(waiting));
}

void UIPanelService::HideTaggedExcept(PanelTag tag, PanelID kept) {
    const auto loaded = _loadedPanels;
    for (UIPanel* panel : loaded) {
        if (panel->HasTag({tag}) && panel->PanelId() != kept) Hide(panel->PanelId());
    }
}

bool UIPanelService::PanelIsActive(PanelID id) const {
    return std::ranges::any_of(_loadedPanels, [id](UIPanel* p) { return p->PanelId() == id && p->object().active(); });
}

bool UIPanelService::PanelsAnimating() const { return std::ranges::any_of(_loadedPanels, &UIPanel::IsAnimating); }
