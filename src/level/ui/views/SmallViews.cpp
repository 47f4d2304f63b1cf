#include "level/ui/views/SmallViews.h"

#include <cmath>

#include "core/text/DurationText.h"
#include "core/text/NumberText.h"
#include "core/time/ITimeService.h"
#include "engine/animation/tween.h"
#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "engine/canvas/texts.h"
#include "engine/scene/prefab.h"
#include "events/api/IJubbleBoneRaceService.h"
#include "events/api/JubbleBoneRaceMessages.h"
#include "level/pickups/HiddenPickupHints.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/input/InputService.h"
#include "ui/widgets/LockNote.h"

CONTENT(WS_LevelCurrencyUI, amountTxt)
CONTENT(WS_SpawnerUI, nextLevelTxt, timerTxt, timerFillImg, timer, lockNote, ACTION(UI_Explain))
CONTENT(WS_JubbleBoneUI, timeLeftText, ACTION(UI_BoneClicked))
CONTENT(WS_DerizurodoruObstacleUI, progressImageFill, timeLeftText, wiltedText, claimText, progressionTintGradiant,
        progressCurve, ACTION(UI_ButtonTriggered))

void WS_LevelCurrencyUI::Awake() {
    FloatingView::Awake();
    on(Texts::current().onLanguageChanged, [this] { SetAmount(_amount); });
}

void WS_LevelCurrencyUI::SetAmount(double amount) {
    _amount = amount;
    if (amountTxt) amountTxt->setText(ToAbbreviatedString(amount));
}

void WS_SpawnerUI::SetFill(float fill, float secondsLeft) {
    if (!timerFillImg) return;
    const int seconds = fill < 1 ? std::max(int(secondsLeft), 0) : Full;
    if (seconds != _shownSeconds) {
        _shownSeconds = seconds;
        if (seconds == Full) {
            timerTxt->Set(LocID("Launcher_Full"));
        } else {
            timerTxt->SetTextDirectly(CountdownText(seconds));
        }
    }
    constexpr float steps = 128;  // finer steps would redraw the canvas without a visible change
    timerFillImg->setAmount(std::round(clamp(fill, 0.f, 1.f) * steps) / steps);
}

void WS_SpawnerUI::SetLevel(int level) {
    if (nextLevelTxt) nextLevelTxt->setText(std::to_string(level));
}

void WS_SpawnerUI::SetUnlockLevel(int level) {
    _unlockLevel = level;
    for (const Ref<SceneObject>& part : timer) part->setActive(level == 0);
}

void WS_SpawnerUI::UI_Explain() {
    if (_unlockLevel > 0) return lockNote->Tell(object(), _unlockLevel);
    lockNote->Tell(timerTxt->object(), LocID(_shownSeconds == Full ? "Launcher_MakeRoom" : "Launcher_Explained"));
}

void WS_JubbleBoneUI::Awake() {
    if (timeLeftText) timeLeftText->setEnabled(false);
}

void WS_JubbleBoneUI::Set(IJubbleBoneRaceService& raceService) {
    Return();
    _boneRaceService = &raceService;
    if (timeLeftText) timeLeftText->setEnabled(true);
    _timeService->AddBatchTick(callback(&WS_JubbleBoneUI::Refresh));
    Refresh();
}

void WS_JubbleBoneUI::Return() { _timeService->RemoveBatchTick(callback(&WS_JubbleBoneUI::Refresh)); }

void WS_JubbleBoneUI::Refresh() {
    if (!timeLeftText || !_boneRaceService) return Return();
    timeLeftText->setText(CountdownText(_boneRaceService->GetPetSecondsRemaining()));
}

void WS_JubbleBoneUI::UI_BoneClicked() {
    if (InputService::CanTap(true) && !HiddenPickupHints::TakeUnderFinger()) publish(UIShowEvilBoneInfoPopupEvent());
}

void WS_DerizurodoruObstacleUI::RefreshTimeLeft(bool claimable, int64_t timeTillDestroy, int64_t duration) {
    const bool isWilted = !claimable && timeTillDestroy == 0;
    claimText->object().setActive(claimable);
    wiltedText->object().setActive(isWilted);
    timeLeftText->object().setActive(!claimable && !isWilted);
    if (claimable) return;
    const float left = duration > 0 ? clamp(float(double(timeTillDestroy) / double(duration)), 0.f, 1.f) : 0;
    progressImageFill->setAmount(progressCurve ? progressCurve->at(left) : left);
    progressImageFill->setColor(progressionTintGradiant.at(left));
    timeLeftText->setText(GetFormattedTimeFromTicks(timeTillDestroy, TimeFormatOptions::None, 2, false, true));
}

Task<> WS_DerizurodoruObstacleUI::Appear() {
    const auto grow = [this](SceneObject& part) {
        part.setLocalScale({});
        tween(*this, {0.3}, 0.f, 1.f, [grown = &part](float size) { grown->setLocalScale({size, size, size}); });
    };
    timeLeftText->setEnabled(false);
    object().setLocalScale({});
    co_await seconds(1);
    grow(object());
    co_await seconds(0.1);
    timeLeftText->setEnabled(true);
    grow(timeLeftText->object());
}

void WS_DerizurodoruObstacleUI::UI_ButtonTriggered() {
    if (InputService::CanTap(true) && !HiddenPickupHints::TakeUnderFinger()) _onTriggerButton();
}
