#include <utility>

#include "account/api/AccountPanelIds.h"
#include "engine/scene/prefab.h"
#include "ui/api/PopupMessages.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"

namespace {
// Explains features of the game, page by page. A tap shows the next page, or closes the popup after the last one.
class InfoPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowInfoPopupEvent& page) { ShowFromArgs(page); }
    void UI_Tap() {
        if (_lastEventData.ShowNext.empty())
            UI_ClosePopup_Confirm();
        else
            ShowFromArgs(_lastEventData.ShowNext.front());
    }
    // Ignores taps outside the page during its first second, because they may have been meant for what was there
    // before.
    void UI_TapBeside() {
        if (_reading.over()) UI_Tap();
    }

protected:
    Ref<SceneObject> flagInfoGroup, trophyInfoGroup, coopRaceInfoGroup, jubbleDropInfoGroup, revUvoduzuInfoGroup,
        jubbleBoneRaceInfoGroup, magicWumbleInfoGroup, xsollaInfoGroup, battlePassInfoGroup, battlePassPremiumInfoGroup,
        battlePassDareDiriInfoGroup;

private:
    void ShowFromArgs(UIShowInfoPopupEvent page) {
        flagInfoGroup->setActive(page.ShowFlagInfoGraph);
        trophyInfoGroup->setActive(page.ShowTrophyInfoGraph);
        coopRaceInfoGroup->setActive(page.ShowCoopRaceInfoGraph);
        jubbleDropInfoGroup->setActive(page.ShowJubbleDropInfoGraph);
        revUvoduzuInfoGroup->setActive(page.ShowRevUvoduzuInfoGraph);
        jubbleBoneRaceInfoGroup->setActive(page.JubbleBoneRaceInfoGroup);
        magicWumbleInfoGroup->setActive(page.ShowMagicWumbleInfoGroup);
        xsollaInfoGroup->setActive(page.ShowXsollaInfoGroup);
        battlePassInfoGroup->setActive(page.ShowBattlePassInfoGroup);
        battlePassPremiumInfoGroup->setActive(page.ShowBattlePassPremiumInfoGroup);
        battlePassDareDiriInfoGroup->setActive(page.ShowBattlePassDareDiriInfoGroup);
        _lastEventData = std::move(page);
        _reading = WaitForSeconds(1);
        ShowPopup();
    }

    UIShowInfoPopupEvent _lastEventData;
    WaitForSeconds _reading{0};  // until this is over, taps outside the page are ignored
};
}  // namespace

CONTENT(InfoPopup, BASE(UIPanel_Popup), flagInfoGroup, trophyInfoGroup, coopRaceInfoGroup, jubbleDropInfoGroup,
        revUvoduzuInfoGroup, jubbleBoneRaceInfoGroup, magicWumbleInfoGroup, xsollaInfoGroup, battlePassInfoGroup,
        battlePassPremiumInfoGroup, battlePassDareDiriInfoGroup, ACTION(UI_Tap), ACTION(UI_TapBeside))
OPENED_BY(InfoPopup, POPUP_LTE_INFO, UIShowInfoPopupEvent)
