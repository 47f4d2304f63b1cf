#include "app/api/GameModeMessages.h"
#include "core/application/IApplicationService.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/PlayerCurrencies.h"
#include "core/save/SaveMessages.h"
#include "core/time/ITimeService.h"
#include "core/time/TimeMessages.h"
#include "engine/scene/prefab.h"
#include "events/api/LTESettings.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/input/InputService.h"
#include "presentation/visuals/UIPopupsSettings.h"
#include "rewards/ui/UndisplayedGold.h"
#include "rewards/ui/inventory/SkipTexts.h"
#include "ui/panels/UIPanel.h"
#include "ui/widgets/AddressableImage.h"

namespace {
// Welcomes the player back if the game was minimised for a while, and shows how much gold was earned in the meantime.
// After a longer absence, reloads the level instead. The popup is created at startup and opens automatically.
class ReturnToGamePopup : public UIPanel_Popup {
protected:
    void OnInit() override { on(_applicationService->OnApplicationPaused, &ReturnToGamePopup::OnPaused); }

    Ref<UILocLabelTextMesh> resumeMessageText, earnedText;
    Ref<SceneObject> earned;
    Ref<AddressableRawImage> backgroundImage;
    double greetAfterSeconds = 60, reloadAfterSeconds = 900, shownSeconds = 1, secondsToReadEarned = 1;

private:
    void OnPaused(bool isPaused, bool isBlocked);
    Task<> Resume();
    void Greet();
    Task<double> CatchUp();  // returns the gold earned while the game was minimised

    Inject<ConfigService> _configService;
    Inject<IApplicationService> _applicationService;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ITimeService> _timeService;
    Inject<PlayerCurrencies> _playerCurrencies;
};

void ReturnToGamePopup::Greet() {
    const auto* event = _activeCampaign->IsEvent() ? _configService->GetDynamicConfig<LTESettings>() : nullptr;
    resumeMessageText->Set(event ? LocStruct(LocID("Return_Event_ftwysjf"), {event->DisplayName})
                                 : LocStruct(LocID("Return_f9ztola")));
    backgroundImage->SetSprite(_configService->GetDynamicConfigOrEmpty<UIPopupsSettings>().BackgroundSpriteId);
    earned->setActive(false);
    ShowPopup();
}

void ReturnToGamePopup::OnPaused(bool isPaused, bool isBlocked) {
    if (isPaused || isBlocked) return;
    const double away = _timeService->SecondsSinceLastFrame();
    if (away >= reloadAfterSeconds) {
        _timeService->StopTickOnUpdate();
        publish(SaveGameEvent{.Source = "ResumeGame"});
        publish(LoadMiningGameEvent());
    } else if (away >= greetAfterSeconds) {
        run(Resume());
    }
}

Task<> ReturnToGamePopup::Resume() {
    Greet();
    const TempBlockInput block;
    _applicationService->OnApplicationCatchUp();
    UndisplayedGold gold;
    gold.Add(co_await CatchUp());
    if (gold.Amount() >= 1) {
        earnedText->Set({LocID("Skip_Gold"), SkipTexts::GoldSubstrings(*_configService, gold.Amount())});
        earned->setActive(true);
        co_await seconds(secondsToReadEarned);
    }
    co_await seconds(shownSeconds);
    gold.FlyFrom(*earned);
    UI_ClosePopup_Cancel();
}

Task<double> ReturnToGamePopup::CatchUp() {
    const double before = _playerCurrencies->GetCurrency(CurrencyTypes::Gold);
    co_await nextMessage<TriggerTimeSkipEvent>(0.2);  // times out if no level is running
    co_return _playerCurrencies->GetCurrency(CurrencyTypes::Gold) - before;
}
}  // namespace

CONTENT(ReturnToGamePopup, BASE(UIPanel_Popup), resumeMessageText, earnedText, earned, backgroundImage,
        greetAfterSeconds, reloadAfterSeconds, shownSeconds, secondsToReadEarned)
