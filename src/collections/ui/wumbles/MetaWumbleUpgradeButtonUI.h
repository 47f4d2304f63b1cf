#pragma once
#include "engine/base/scope.h"
#include "engine/scene/scene.h"
#include "rewards/refills/LastCall.h"

class Button;
class ConfigService;
class MetaWumbleInstance;
class UILocLabelTextMesh;

// The button that raises a Wumble by one level, beside what that costs (widget collections/wumbles/UpgradeButton). If
// copies or currency are missing, it can offer them for gems, and upgrades the Wumble when they are bought.
class MetaWumbleUpgradeButtonUI : public Component {
public:
    void Init(MetaWumbleInstance& wumble, std::string purchaseSource);
    void Reset();
    void SetupUpgradeCosts();
    void UI_UpgradeCard();

    Callback<> OnUpgraded;
    Callback<> OnUpgradeFinished;  // called when the celebration of the upgrade is over

protected:
    void Awake() override;

    Ref<UILocLabelTextMesh> upgradeRequirementText;
    Ref<Button> upgradeButton;

private:
    void UpdateMetaWumble();

    Inject<ConfigService> _configService;
    LastCall _lastCall;
    Ref<MetaWumbleInstance> _wumble;
    std::string _purchaseSource;
};
