#include <algorithm>

#include "core/application/InjectFromLevel.h"
#include "core/config/ActiveCampaign.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/IPlayerDataService.h"
#include "engine/animation/motions.h"
#include "engine/base/log.h"
#include "engine/canvas/rectangle.h"
#include "engine/scene/prefab.h"
#include "events/api/LTESettings.h"
#include "events/api/LeaderboardMessages.h"
#include "events/lte/LTEFlagTotals.h"
#include "events/lte/LTEService.h"
#include "events/ui/LTEHUDIndicator.h"
#include "hud/FlyOutController.h"
#include "hud/HUD.h"
#include "hud/api/HudMessages.h"
#include "hud/api/IHudWidget.h"
#include "hud/tabs/HUDButton.h"
#include "presentation/input/InputService.h"
#include "rewards/ui/RewardLook.h"
#include "ui/lists/PooledItems.h"
#include "ui/widgets/AddressableImage.h"

namespace {
// The flag counter on the HUD of an event's level: a light for each flag, and the next reward behind a padlock. A new
// flag opens the padlock. The reward then flies to the tab that leads back to the main campaign, where it is paid.
class UI_LteCounterIndicators : public Component, public IHudWidget {
public:
    void OnLevelLoaded() override;
    void UI_ShowRewards() {
        if (InputService::CanTap()) publish(UIShowLTELeaderboardAndRewardsPopupEvent());
    }

protected:
    void Awake() override;

    std::vector<Ref<PooledItems>> indicatorParents;  // the two rows of lights
    float indicatorSpacing = 0;                      // the gap between two lights; must match the layouts of the rows
    Ref<Rectangle> imagesHolder;
    Ref<AddressableImage> rewardOne, rewardTwo;
    Ref<SceneObject> padlock;
    std::string completedImage;
    float rewardSlideDelay = 1, rewardSlideDuration = 2;

private:
    static constexpr int MostInOneRow = 20;
    static constexpr double FlagFlightSeconds = 1;

    int Flags() const { return _lteService ? int(_lteService->Flags()) : 0; }
    const std::string& IconAfter(int flags) const {
        return flags < std::ssize(_rewards) ? _rewards[flags] : completedImage;
    }
    void SetAllIndicators(int count);
    void RefreshIndicators();
    void ShowNextRewards();
    Task<> OnFlagGranted();
    Task<> StartRewardUnlockSequence();
    Task<> UnlockUpTo(int flags);
    void SendFlyoutToExitButton();

    Inject<ActiveCampaign> _activeCampaign;
    Inject<FlyOutController> _flyOutController;
    InjectFromLevel<LTEService> _lteService;
    InjectFromLevel<LTEFlagTotals> _flagTotals;
    std::vector<std::string> _rewards;  // the icons of all flag rewards
    int _unlockedRewards = 0;           // how many rewards are shown as earned
    Task<> _sequence;
    Motion _motion;  // animates the padlock or the rewards during the sequence
};
}  // namespace

CONTENT(UI_LteCounterIndicators, indicatorParents, indicatorSpacing, imagesHolder, rewardOne, rewardTwo, padlock,
        completedImage, rewardSlideDelay, rewardSlideDuration, ACTION(UI_ShowRewards))

void UI_LteCounterIndicators::Awake() {
    on([this](const GrantCurrencyEvent& grant) {
        if (grant.Type == CurrencyTypes::Flag && _activeCampaign->IsEvent()) run(OnFlagGranted());
    });
    on([this](const FlyoutSpriteReachedDestinationEvent& icon) {
        if (icon.CurrencyType == CurrencyTypes::Flag) RefreshIndicators();
    });
}

void UI_LteCounterIndicators::OnLevelLoaded() {
    _sequence.cancel();
    _motion.stop();
    _rewards.clear();
    const LTESettings* event = _activeCampaign->IsEvent() ? _lteService->CurrentLTESettings() : nullptr;
    object().setActive(event);
    if (!event) return;
    for (const RewardHolder& reward : event->AllRewardData) _rewards.push_back(LookOf(*reward.RewardData).Icon);
    SetAllIndicators(_flagTotals->GetAllFlagsInCampaign());
    _unlockedRewards = Flags();
    ShowNextRewards();
}

void UI_LteCounterIndicators::SetAllIndicators(int count) {
    const int inFirstRow = count <= MostInOneRow ? count : count / 2;
    for (const auto& [row, length] :
         {std::pair{indicatorParents.at(0), inFirstRow}, {indicatorParents.at(1), count - inFirstRow}}) {
        row->Clear();
        row->object().setActive(length > 0);
        const float room = row->object().rectangle()->size().x;
        for (int i = 0; i < length; ++i) row->Add<LTEHUDIndicator>().SetWidth(room / float(length) - indicatorSpacing);
    }
    RefreshIndicators();
}

void UI_LteCounterIndicators::RefreshIndicators() {
    int toLight = Flags();
    for (const Ref<PooledItems>& row : indicatorParents) {
        for (int i = 0; i < row->Count(); ++i) row->At<LTEHUDIndicator>(i).SetIndicator(toLight-- > 0);
    }
}

void UI_LteCounterIndicators::ShowNextRewards() {
    const bool isComplete = _unlockedRewards >= std::ssize(_rewards);
    imagesHolder->setAnchoredPosition({});
    rewardOne->SetSprite(IconAfter(_unlockedRewards));
    rewardTwo->SetSprite(IconAfter(_unlockedRewards + 1));
    rewardTwo->object().setActive(!isComplete);
    padlock->setActive(!isComplete);
    padlock->setLocalScale({1, 1, 1});
}

Task<> UI_LteCounterIndicators::OnFlagGranted() {
    co_await seconds(FlagFlightSeconds);
    RefreshIndicators();
    if (Flags() > std::ssize(_rewards)) {
        logInfo("Will not start Reward Unlock Sequence. Player has {} flags, but only {} rewards.", Flags(),
                _rewards.size());
    } else if (!_sequence.running()) {
        _sequence = StartRewardUnlockSequence();
    }
}

// Plays the unlock animation for the next reward, and then again for any rewards earned in the meantime.
Task<> UI_LteCounterIndicators::StartRewardUnlockSequence() {
    const auto earned = [this] { return std::min(Flags(), int(_rewards.size())); };
    if (_unlockedRewards < earned()) co_await UnlockUpTo(_unlockedRewards + 1);
    while (_unlockedRewards < earned()) co_await UnlockUpTo(earned());
}

Task<> UI_LteCounterIndicators::UnlockUpTo(int flags) {
    const auto scalePadlock = [this](float size) { padlock->setLocalScale({size, size, 1}); };
    rewardTwo->SetSprite(IconAfter(flags));
    co_await endOf(punchRotation(*this, *padlock, {.by = {0, 0, 25}, .seconds = 0.35, .vibrato = 12}));
    _motion = tween(*this, {0.2, Ease::InBack}, 1.f, 0.f, scalePadlock);
    SendFlyoutToExitButton();
    co_await seconds(rewardSlideDelay);

    const Vec2 step =
        rewardOne->object().rectangle()->anchoredPosition() - rewardTwo->object().rectangle()->anchoredPosition();
    _motion = tween(*this, {rewardSlideDuration, Ease::InOutCubic}, Vec2(), step,
                    [this](Vec2 place) { imagesHolder->setAnchoredPosition(place); });
    co_await endOf(_motion);
    _unlockedRewards = flags;
    ShowNextRewards();
    _motion = tween(*this, {0.25, Ease::OutBack}, 0.f, 1.f, scalePadlock);
    co_await endOf(_motion);
}

void UI_LteCounterIndicators::SendFlyoutToExitButton() {
    SceneObject* exitLTEButton = &object().getAbove<HUD>()->object().getBelow<HUDButtonLTE>()->object();
    const Rectangle& tab = *exitLTEButton->rectangle();
    const Vec2 target = tab.toScreen(tab.rect().center());
    run(_flyOutController->StartFlyoutAsync({
        .Type = FlyoutTypes::CoopRace,
        .Sprite = rewardOne->sprite(),
        .IconCount = 1,
        .Start = rewardOne->object().position(),
        .End = {target.x, target.y, 0},
        .OnAllArrived =
            callback([this, exitLTEButton] { punchScale(*this, *exitLTEButton, {.by = {0.25f, 0.25f, 0.25f}}); }),
    }));
}
