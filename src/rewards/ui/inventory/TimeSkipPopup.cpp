#include "core/application/InjectFromLevel.h"
#include "core/config/ConfigService.h"
#include "engine/animation/animator.h"
#include "engine/canvas/label.h"
#include "engine/scene/prefab.h"
#include "presentation/visuals/UIPopupsSettings.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/api/TimeSkipMessages.h"
#include "rewards/inventory/ItemCatalog.h"
#include "rewards/ui/UndisplayedGold.h"
#include "rewards/ui/inventory/SkipTexts.h"
#include "rewards/ui/inventory/SkippablePopup.h"
#include "ui/panels/OpenedBy.h"
#include "ui/settings/UIScreensSettings.h"
#include "ui/widgets/AddressableImage.h"

namespace {
// Presents a time skip that has already been applied. The time counts down while the gold counts up, and then the gold
// flies to the currency bar.
class TimeSkipPopup : public SkippablePopup {
public:
    void OnShowPopup(const UIShowTimeSkipPopupEvent& message);

protected:
    Ref<AddressableImage> iconImage;
    Ref<Label> timerText, goldText;
    Ref<AddressableRawImage> background;
    Ref<Image> backgroundGradientImage;
    float leadInSeconds = 0.25f, countSeconds = 2, tickSeconds = 0.1f, animationEndBufferPeriod = 3;

private:
    Task<> Present(RunNumber run, UIShowTimeSkipPopupEvent skip);
    Task<> Count(UIShowTimeSkipPopupEvent skip, CancelToken stage);
    void ShowShare(const UIShowTimeSkipPopupEvent& skip, double share);

    Inject<ConfigService> _configService;
    InjectFromLevel<IActiveCatalogProvider> _catalogProvider;
};
}  // namespace

CONTENT(TimeSkipPopup, BASE(SkippablePopup), iconImage, timerText, goldText, background, backgroundGradientImage,
        leadInSeconds, countSeconds, tickSeconds, animationEndBufferPeriod)
OPENED_BY(TimeSkipPopup, POPUP_TIMESKIP, UIShowTimeSkipPopupEvent)

void TimeSkipPopup::OnShowPopup(const UIShowTimeSkipPopupEvent& message) {
    background->SetSprite(_configService->NeedDynamicConfig<UIPopupsSettings>().BackgroundSpriteId);
    backgroundGradientImage->setColor(
        _configService->NeedDynamicConfig<UIScreensSettings>().ScreenForgroundGradientColor);
    const auto* item = _catalogProvider ? _catalogProvider->Catalog().TryGetFirst(ItemArchetype::TimeSkip) : nullptr;
    if (item) iconImage->SetSprite(item->Icon);
    run(Present(BeginRun(), message));
}

Task<> TimeSkipPopup::Present(RunNumber run, UIShowTimeSkipPopupEvent skip) {
    UndisplayedGold gold;
    gold.Add(skip.GoldEarned);
    HoldGameState(GameStateTypes::TimeSkip);
    ShowShare(skip, 0);
    _sequenceAnimator->play("Intro");
    publish(TimeSkipStartedEvent());
    co_await seconds(leadInSeconds);
    co_await Count(skip, BeginStage(run));
    if (IsCurrent(run)) {
        ShowShare(skip, 1);
        _sequenceAnimator->play("Counted");
        HoldGameState(GameStateTypes::GenericWithCurrencyUI);  // otherwise the gold would fly behind the backdrop
    }
    gold.FlyFrom(goldText->object());
    const CancelToken stage = BeginStage(run);
    co_await seconds(0.1);  // keeps the final sum visible for a moment, even after a double tap
    co_await Linger(animationEndBufferPeriod, stage);
    skip.OnFinished();
    EndRun(run);
}

Task<> TimeSkipPopup::Count(UIShowTimeSkipPopupEvent skip, CancelToken stage) {
    for (double time = 0, lastTick = 0; time < countSeconds && !stage.cancelled();) {
        ShowShare(skip, time / countSeconds);
        if (time - lastTick > tickSeconds) {
            lastTick = time;
            publish(TimeSkipTickEvent());
        }
        co_await nextFrame();
        time += Game::current().frameTime();
    }
}

void TimeSkipPopup::ShowShare(const UIShowTimeSkipPopupEvent& skip, double share) {
    timerText->object().setActive(share < 1);
    timerText->setText(SkipTexts::Duration(float((1 - share) * skip.SecondsSkipped)));
    goldText->setText(SkipTexts::Gold(*_configService, share * skip.GoldEarned));
}
