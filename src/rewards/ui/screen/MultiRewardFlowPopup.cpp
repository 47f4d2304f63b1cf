#include "rewards/ui/screen/MultiRewardFlowPopup.h"

#include <utility>

#include "core/config/ConfigService.h"
#include "engine/base/log.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/prefab.h"
#include "level/api/MiningGameMessages.h"
#include "presentation/input/InputService.h"
#include "presentation/visuals/UIPopupsSettings.h"
#include "rewards/api/ChestMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/chests/UnseenRewards.h"
#include "rewards/ui/CurrencyUIReward.h"
#include "rewards/ui/cards/CardUI.h"
#include "rewards/ui/screen/ChestOpeningUI.h"
#include "rewards/ui/screen/RewardBoards.h"
#include "rewards/ui/screen/StageMotions.h"
#include "ui/panels/OpenedBy.h"
#include "ui/settings/UISettings.h"
#include "ui/widgets/AddressableImage.h"

CONTENT(MultiRewardFlowPopup, BASE(UIPanel), background, gradientComponents, boards, currencyTapGroup,
        specialRarityParticle, specialRarityGroup, chestOpeningUI, currencyUIReward, cardUIReward, metaWumbleUIReward,
        sequences, pieces, ACTION(UI_Tapped))
OPENED_BY(MultiRewardFlowPopup, POPUP_MULTIREWARDS, UIShowMultiRewardPopupEvent)

void MultiRewardFlowPopup::OnInit() {
    on(chestOpeningUI->OnOpened, [this] { boards->MakeRoom(); });
    on([this](const CurrentLevelDestroyedEvent&) { ClearStage(); });  // the chest's model belongs to the level
}

void MultiRewardFlowPopup::OnShowPopup(const UIShowMultiRewardPopupEvent& request) {
    // Count the copies now, because more may be granted before the request is shown.
    _waiting.push_back({request, DisplayedCopyCounts(request)});
    _unseenRewards->Remember(request.AllResults, request.ForceMainGame);
    ShowNextRequest();
}

void MultiRewardFlowPopup::ShowNextRequest() {
    while (!_current && !_waiting.empty()) {
        _current = std::move(_waiting.front());
        _waiting.pop_front();
        if (!_current->Message.AllResults.empty() && !UISettings::DebugSkipAllRewardSequences)
            return ShowPopup({.OnClosed = callback(&MultiRewardFlowPopup::OnClosed)});
        Finish(*_current);
        publish(OnMultiRewardPopupClosedEvent());
        _current.reset();
    }
}

void MultiRewardFlowPopup::Finish(Request& request) {
    if (std::exchange(request.IsFinished, true)) return;
    try {
        request.Message.OnFinished();
    } catch (const std::exception& error) {
        logException(error, "MultiRewardFlowPopup");
    }
}

void MultiRewardFlowPopup::OnTurnOn() {
    _releasingTouches = {};
    _inputBlockerHolder = InputService::GetInputBlockerHolder();
    ClearStage();
    if (!_current) return UI_ClosePopup_Cancel();  // the popup was opened without a request
    const UIShowMultiRewardPopupEvent& request = _current->Message;
    const auto& looks = _configService->GetDynamicConfigOrEmpty<UIPopupsSettings>();
    background->SetSprite(request.BackgroundSpriteOverride.empty() ? looks.BackgroundSpriteId
                                                                   : request.BackgroundSpriteOverride);
    for (const Ref<Image>& gradient : gradientComponents)
        gradient->setColor(request.GradientOverride.value_or(looks.RewardGradient));
    boards->Begin(request);
    _presenting = StartSequence();
}

void MultiRewardFlowPopup::OnShown() { _renderingPause = WorldRenderingPause(*_cameraController); }

Task<> MultiRewardFlowPopup::StartSequence() {
    {
        const GameStateHold state(GameStateTypes::ChestOpening);
        _sequence = 0;
        for (const Result result : _current->Message.AllResults) {
            if (!result) continue;
            _tapToContinue = false;
            boards->Show(*result);
            try {
                co_await Present(result);
                boards->IncrementCounters();
            } catch (const std::exception& error) {
                logException(error, "MultiRewardFlowPopup");
                ClearStage();
            }
            _unseenRewards->Forget(*result);
            ++_sequence;
        }
        co_await nextFrame();  // otherwise a popup with nothing to present would close before it has opened
        boards->Hide();
        publish(ChestOpeningClosedEvent());
    }
    Finish(*_current);
    UI_ClosePopup_Cancel();
}

void MultiRewardFlowPopup::ClearStage() {
    _chestLeaving = {};
    if (_shownPiece) std::exchange(_shownPiece, nullptr)->CleanUpSequence();
    for (const auto& [kind, piece] : pieces) piece->setActive(false);
    for (SlideParent* stage : object().allBelow<SlideParent>()) stage->Hide();
    chestOpeningUI->CleanUpSequence();
    currencyTapGroup->SetAlpha(0);
    ShowSpecialRarity(false);
}

void MultiRewardFlowPopup::OnHideCalled() {
    _presenting = {};
    _renderingPause = {};
    publish(OnMultiRewardPopupClosedEvent());
}

void MultiRewardFlowPopup::OnClosed(const std::string&) {
    // If the popup was closed early, for example by a level change, finish the queued requests without showing them.
    const bool wasCutOff = !_current->IsFinished;
    for (;;) {
        Finish(*_current);
        publish(UIMultiRewardChestFinishedEvent{_current->Message});
        if (!wasCutOff || _waiting.empty()) break;
        _current = std::move(_waiting.front());
        _waiting.pop_front();
    }
    _current.reset();
    ShowNextRequest();
}

void MultiRewardFlowPopup::OnHidden() {
    ClearStage();
    _releasingTouches = ReleaseTouches();
}

// Unblocks input after a short delay, so that the last tap does not reach the level.
Task<> MultiRewardFlowPopup::ReleaseTouches() {
    co_await seconds(0.05);
    _inputBlockerHolder = {};
}
