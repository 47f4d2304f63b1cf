#pragma once
#include "core/application/FromLevel.h"
#include "engine/base/scope.h"
#include "level/api/MiningGameMessages.h"
#include "rewards/ui/ReservedGold.h"
#include "ui/panels/UIPanel.h"

class AddressableImage;
class ConfigService;
class IIncomeBoostsService;
class TitleHeaderUI;
class UILocLabelTextMesh;

// Says at a level's start how long the player was away, and what the buildings earned. That gold is paid already; it is
// only held back from the bar until it is collected, or it is clear that it will not be.
class OfflineEarningsPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const SetOfflineEarningsPopupEvent& earnings);  // comes first, and shows nothing yet
    void OnShowPopup(const UIShowOfflineEarningsPopupEvent&);
    void UI_ClaimReward();

protected:
    void OnShowCalled() override;
    void OnHideCalled() override;

    Ref<UILocLabelTextMesh> offlineTimeText, youEarnedText;
    Ref<TitleHeaderUI> titleHeaderUI;
    Ref<AddressableImage> coinsPileImage;

private:
    Task<> ReleaseAfterTheStart();

    Inject<ConfigService> _configService;
    FromLevel<IIncomeBoostsService> _incomeBoosts;
    SetOfflineEarningsPopupEvent _eventData;
    ReservedGold _gold;
    Task<> _unasked;  // while nobody has asked to show them
};
