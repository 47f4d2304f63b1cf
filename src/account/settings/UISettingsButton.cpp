#include "account/api/AccountPanelIds.h"
#include "engine/scene/prefab.h"
#include "ui/widgets/buttons/UIPanelOpenButton.h"

namespace {
class UISettingsButton : public UIPanelOpenButton {
public:
    UISettingsButton() { _panelToOpen = TollmarkPanelIds::POPUP_SETTINGS; }
    void UI_SettingsButtonClicked() { UI_ButtonClicked(); }
};
}  // namespace

CONTENT(UISettingsButton, ACTION(UI_SettingsButtonClicked))
