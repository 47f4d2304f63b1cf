#include "core/application/DeepLink.h"
#include "core/application/ServiceUtilities.h"
#include "core/config/ActiveCampaign.h"
#include "core/types/GameStateTypes.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/base/log.h"
#include "hud/HUD.h"
#include "hud/api/HudPanelIds.h"
#include "ui/NewsScheduler.h"
#include "ui/TollmarkUIPanelService.h"

// Opens a screen of the game once the player is free. Only the events screen is supported so far.
struct OpenGameDeepLink : DeepLinkBase {
    void OpenLink(Scope& root) override;

protected:
    GameStateTypes _stateTypes = GameStateTypes::LTE;
};
CONTENT(OpenGameDeepLink, BASE(DeepLinkBase), _stateTypes)

void OpenGameDeepLink::OpenLink(Scope& root) {
    logInfo("Open the {} please", enumName(_stateTypes));
    if (_stateTypes != GameStateTypes::LTE)
        return logError("{}: This type isn't a support Game State. {}", address(), enumName(_stateTypes));
    const auto* unlocks = ServiceUtilities::TryGetServiceItem<SystemUnlockingService>();
    if (!unlocks || !unlocks->CheckIsUnlocked(SystemUnlockingTypes::LTE))
        return logWarning("The link leads to the events, which the player does not have yet");
    const Ref<TollmarkUIPanelService> panels = &root.get<TollmarkUIPanelService>();
    if (panels->GetHudActivePanel() == TollmarkPanelIds::LTE) return;
    const ActiveCampaign* campaign = &root.get<ActiveCampaign>();
    root.get<NewsScheduler>().Bring("Link", callback([panels, campaign] {
                                        HUD* hud = panels->GetPanel<HUD>();
                                        // During an event, this tab shows the exit to the main campaign instead.
                                        if (hud && !campaign->IsEvent()) hud->Btn_ShowLTE();
                                    }));
}
