#pragma once
#include "engine/base/scope.h"
#include "engine/scene/scene.h"
#include "rewards/refills/LastCall.h"

class Button;
class ConfigService;
class MetaWumbleInstance;
class UILocLabelTextMesh;

// The button that raises a Wumble by one level, beside what that costs (widget collections/wumbles/UpgradeButton).
// Where something is missing it offers to buy that, and goes on when it is bought.
class MetaWumbleUpgradeButtonUI : public Component {
public:
    void Init(MetaWumbleInstance& wumble, std::string purchaseSource);
    void Reset();
    void SetupUpgradeCosts();
    void UI_UpgradeCard();

    Callback<> OnUpgraded;
    Callback<> OnUpgradeFinished;  // its celebration is over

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
