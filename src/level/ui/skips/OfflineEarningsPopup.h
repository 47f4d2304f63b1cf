#pragma once
#include <memory>
#include <optional>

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

// What the player has earned while away. That gold is paid already; it is only held back from the bar, until it is
// collected or this value ends.
struct OfflineEarnings {
    double Seconds = 0;
    std::shared_ptr<ReservedGold> Gold;
};

// Says at a level's start how long the player was away, and what the buildings earned.
class OfflineEarningsPopup : public UIPanel_Popup {
public:
    std::optional<OfflineEarnings> OnAsked(const SetOfflineEarningsPopupEvent& earnings);  // first; shows nothing yet
    std::optional<OfflineEarnings> OnAsked(const UIShowOfflineEarningsPopupEvent&);
    void OnShowPopup(const OfflineEarnings& earnings);
    void UI_ClaimReward();

protected:
    void OnInit() override;
    void OnShowCalled() override;
    void OnHideCalled() override;

    Ref<UILocLabelTextMesh> offlineTimeText, youEarnedText;
    Ref<TitleHeaderUI> titleHeaderUI;
    Ref<AddressableImage> coinsPileImage;

private:
    Inject<ConfigService> _configService;
    FromLevel<IIncomeBoostsService> _incomeBoosts;
    OfflineEarnings _unasked;  // while nobody has asked to show them
    OfflineEarnings _shown;
};
