#pragma once
#include "rewards/api/RewardWheelMessages.h"
#include "rewards/ui/inventory/SkippablePopup.h"

class AddressableRawImage;
class CharacterImage;
class ConfigService;
class Image;
class UILocLabelTextMesh;

// Presents the worker that the wheel has paid, for a moment or until a tap.
class RewardWheelWumbleRewardPopup : public SkippablePopup {
public:
    void OnShowPopup(const UIShowWheelWumbleRewardPopupEvent& message);

protected:
    Ref<UILocLabelTextMesh> wumbleLevelText;
    Ref<CharacterImage> _worker;
    Ref<AddressableRawImage> backgroundImage;
    Ref<Image> backgroundGradientImage;
    float _seconds = 2;

private:
    Task<> StartSequence(RunNumber run, Callback<> onFinished);

    Inject<ConfigService> _configService;
};
