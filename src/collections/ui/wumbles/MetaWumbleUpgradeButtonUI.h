#pragma once
#include "engine/base/scope.h"
#include "engine/scene/scene.h"
#include "rewards/refills/EventSalesDeadline.h"

class Button;
class ConfigService;
class MetaWumbleInstance;
class UILocLabelTextMesh;

// The button that upgrades a Wumble by one level, and shows the price (widget collections/wumbles/UpgradeButton). If
// copies or currency are missing, the button can offer them for gems. Once they are bought, it upgrades the Wumble.
class MetaWumbleUpgradeButtonUI : public Component {
public:
    void Init(MetaWumbleInstance& wumble, std::string purchaseSource);
    void Reset();
    void SetupUpgradeCosts();
    void UI_UpgradeCard();

    Callback<> OnUpgraded;
    Callback<> OnUpgradeFinished;  // called when the popup that celebrates the upgrade closes

protected:
    void Awake() override;

    Ref<UILocLabelTextMesh> upgradeRequirementText;
    Ref<Button> upgradeButton;

private:
    void UpdateMetaWumble();

    Inject<ConfigService> _configService;
    EventSalesDeadline _salesDeadline;
    Ref<MetaWumbleInstance> _wumble;
    std::string _purchaseSource;
};
