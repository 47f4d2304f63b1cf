#include "engine/base/log.h"
#include "engine/scene/prefab.h"
#include "presentation/audio/OneShotSoundPlayer.h"
#include "ui/panels/UIPanel.h"

ENUM(PanelTypes, Default, Custom)

// Plays custom sounds when a panel is shown and hidden, if `panelType` is Custom.
class AudioPanel : public Component {
protected:
    void Awake() override {
        if (!panel) panel = object().getAbove<UIPanel>();
        if (!panel) return logError("{} has an AudioPanel, but no panel", object().path());
        if (panelType != PanelTypes::Custom) return;
        on(panel->OnPanelShown, [this] { OneShotSoundPlayer{object()}.Play(customPanelOpenEvent); });
        on(panel->OnPanelHidden, [this] { OneShotSoundPlayer{object()}.Play(customPanelClosedEvent); });
    }

    PanelTypes panelType = PanelTypes::Default;
    SoundId customPanelOpenEvent, customPanelClosedEvent;
    Ref<UIPanel> panel;  // defaults to the panel that contains this object
};
CONTENT(AudioPanel, panelType, customPanelOpenEvent, customPanelClosedEvent, panel)
