#include "core/config/ConfigService.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/visuals/UIPopupsSettings.h"
#include "rewards/api/RewardWheelMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/ui/inventory/SkippablePopup.h"
#include "ui/panels/OpenedBy.h"
#include "ui/rigs/CharacterImage.h"
#include "ui/settings/UIScreensSettings.h"
#include "ui/widgets/AddressableImage.h"

namespace {
// Shows the worker won on the wheel, until a timeout or a tap.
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
}  // namespace

CONTENT(RewardWheelWumbleRewardPopup, BASE(SkippablePopup), wumbleLevelText, _worker, backgroundImage,
        backgroundGradientImage, _seconds)
OPENED_BY(RewardWheelWumbleRewardPopup, POPUP_REWARDWHEEL_WUMBLEREWARD, UIShowWheelWumbleRewardPopupEvent)

void RewardWheelWumbleRewardPopup::OnShowPopup(const UIShowWheelWumbleRewardPopupEvent& message) {
    wumbleLevelText->Set({LocID("Level_dbcfgqk"), {format("{}", message.WumbleLevelIndex + 1)}});
    const auto& visuals = _configService->NeedDynamicConfig<AllCharacterVisuals>();
    if (const CharacterVisualElement* visual = visuals.TryGetCharacterElementAtLevel(message.WumbleLevelIndex))
        _worker->Show(*visual, "RewardClaim");
    else
        _worker->Clear();
    backgroundImage->SetSprite(_configService->NeedDynamicConfig<UIPopupsSettings>().BackgroundSpriteId);
    backgroundGradientImage->setColor(
        _configService->NeedDynamicConfig<UIScreensSettings>().ScreenForgroundGradientColor);
    run(StartSequence(BeginRun(), message.OnFinished));
}

Task<> RewardWheelWumbleRewardPopup::StartSequence(RunNumber run, Callback<> onFinished) {
    co_await seconds(0.1);  // ignores a tap that was still meant for the wheel
    co_await Linger(_seconds, BeginStage(run));
    EndRun(run);
    onFinished();
}
