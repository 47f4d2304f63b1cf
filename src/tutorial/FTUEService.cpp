#include "tutorial/FTUEService.h"

#include <algorithm>
#include <utility>

#include "ads/api/AdsPanelIds.h"
#include "app/api/GameModeMessages.h"
#include "collections/api/PetOutfitMessages.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/PlayerDataService.h"
#include "core/save/data/TutorialSaveData.h"
#include "core/time/GameStateMessages.h"
#include "core/time/ITimeService.h"
#include "engine/base/log.h"
#include "engine/base/scoped_flag.h"
#include "engine/input/pointer.h"
#include "events/api/BattlePassMessages.h"
#include "level/api/ActivationMessages.h"
#include "level/api/IncomeGeneratorMessages.h"
#include "level/api/MiningGameMessages.h"
#include "presentation/input/InputService.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/RewardWheelMessages.h"
#include "rewards/api/StatMessages.h"
#include "rewards/api/TimeSkipMessages.h"
#include "rewards/refills/StoreService.h"
#include "tutorial/FTUESection.h"
#include "tutorial/FTUESoftReminder.h"
#include "tutorial/api/FTUEMessages.h"
#include "tutorial/api/TutorialPanelIds.h"
#include "tutorial/overlay/PNL_FTUE_Dialogue.h"
#include "ui/NewsScheduler.h"
#include "ui/TollmarkUIPanelService.h"
#include "ui/api/PanelMessages.h"
#include "ui/api/PopupMessages.h"

FTUEService::RunningSection::RunningSection(FTUESection& section, bool savesAtEnd)
    : Section(section),
      SavesAtEnd(savesAtEnd),
      StartTime(Game::current().realTime()),
      Lock(SaveLock::Take()),
      ScrollBlock(*InputService::BlockMapScroll) {}

FTUEService::FTUEService()
    : _sectionSettings(_configService->GetGlobalConfig<FTUESectionSettings>()),
      _reminderSettings(_configService->GetGlobalConfig<FTUESoftReminderSettings>()),
      _startTime(Game::current().time()),
      _lastTouchTime(_startTime) {
    on([this](const GetSaveDataEvent& sections) {
        _ftueSaveData = sections.GetSaveData<FTUESaveDataStruct>();
        _softReminderSaveData = sections.GetSaveData<FTUESoftReminderSaveData>();
    });
    on([this](const CheckFTUEEvent&) { _beginning = BeginWatching(); });
    on([this](const ActiveScopeDisposedEvent&) { StopForGood(); });
    on([this](const CurrentLevelDestroyedEvent&) { StopForGood(); });

    on(&FTUEService::NoteStep);

    on([this](const RequestFTUEStartEvent& request) {
        CancelFTUE();
        RunFTUE(request.ftueSectionId, true, true);
    });
    on([this](const RequestFTUECancelEvent&) { CancelFTUE(); });
    on([this](const SetFTUECompletionStateEvent& request) {
        MarkFTUECompleted(request.ftueSectionId, request.markAsCompleted);
        if (request.markAsCompleted && ActiveFTUE() == request.ftueSectionId) CancelFTUE();
    });
    ListenForWhatRemindersTeach();
    ListenForWhatIsFoundAlone();
}

void FTUEService::ListenForWhatRemindersTeach() {
    using Stamps = FTUESoftReminderSaveData;
    const auto stamp = [this](std::optional<int64_t> Stamps::* time) {
        if (_softReminderSaveData) (*_softReminderSaveData).*time = _timeService->NowTicks();
    };
    on([stamp](const UpgradeCardEvent&) { stamp(&Stamps::LastCardUpgradeTime); });
    on([stamp](const AutomateFactoryFromUIEvent&) { stamp(&Stamps::LastFactoryAutomationTime); });
    on([stamp](const IncomeGeneratorUpgradedEvent&) { stamp(&Stamps::LastBuildingLevelUpTime); });
    on([stamp](const GrantChestEvent&) { stamp(&Stamps::LastClaimedFreeChestTime); });
    on([stamp](const GrantCurrencyEvent& grant) {
        if (grant.Type == CurrencyTypes::Gem && grant.AnalyticsClaimSource == StoreService::ClaimSource)
            stamp(&Stamps::LastClaimedFreeGemsTime);
    });
    on([stamp](const RewardWheelStartedEvent&) { stamp(&Stamps::LastSpinLuckyWheelTime); });
    on([stamp](const UIShowTimeSkipConsumeSequenceEvent&) {
        stamp(&Stamps::LastUsedConsumableTime);
        stamp(&Stamps::LastUsedClearObstacleNowTime);
    });
}

// Marks a lesson as completed when the player discovers on their own what it teaches.
void FTUEService::ListenForWhatIsFoundAlone() {
    using enum FTUESectionId;
    const auto knows = [this](FTUESectionId lesson) {
        if (!_section && !HasCompletedFTUE(lesson)) MarkFTUECompleted(lesson, true);
    };
    // All campaigns share one battle pass. A player who has used it in an event needs no lesson about it in the main
    // campaign.
    const auto knowsOfPass = [this, knows](FTUESectionId lesson) {
        knows(lesson);
        if (_activeCampaign->IsEvent())
            _playerDataService->MainSection<FTUESaveDataStruct>()->SetFTUECompleted(lesson, true);
    };
    on([knows](const GrantChestEvent& chest) {
        if (chest.CollectionMethod == ChestCollectionMethodTypes::FromFreeShop) knows(StoreTutorial);
    });
    on([knows](const UIPopupPanelClosedEvent& popup) {
        if (popup.PopupPanel->PanelId() == TollmarkPanelIds::POPUP_ADWATCH_INCOMEBOOST) knows(IncomeBoostTutorial);
    });
    on([knows](const GameStateUpdatedEvent& state) {
        if (state.NewGameState == GameStateTypes::LTE) knows(UnlockedLTE);
    });
    on([knows](const IncomeGeneratorUpgradedEvent&) { knows(UpgradeBaseBuilding); });
    on([knows](const CardUpgradedEvent&) { knows(AutomateFirstFactory); });
    on([knowsOfPass](const BattlePassTierClaimedEvent&) { knowsOfPass(OnBattlePassFirstTime); });
    on([knowsOfPass](const UnlockPremiumBattlePassEvent&) { knowsOfPass(OnBattlePassFirstTime); });
    on([knowsOfPass](const GoldenDareDiriCalledEvent&) { knowsOfPass(OnBattlePassGoldenDarediri); });
    on([knows](const RewardWheelStartedEvent&) { knows(LuckyWheel); });
    on([knows](const UIShowPetOutfitsPopupEvent&) { knows(OnPetOutfitUnlocked); });
    on([knows](const StayedForRewardEvent&) { knows(EndGateReadyToActivate); });
    on([knows](const UIShowInfoPopupEvent& page) {
        if (page.ShowJubbleDropInfoGraph) knows(FirstMiniGame);
    });
}

void FTUEService::end() {
    if (!ended()) StopForGood();
    LivingObject::end();
}

// Records touches in every frame. The conditions are checked less often, and would miss a quick tap.
void FTUEService::Tick() { _lastTouchTime = LastTouchTime(); }

// Returns when the player last touched the screen. While buttons are blocked, for example during an animation, returns
// the current time, so that the player does not count as idle.
double FTUEService::LastTouchTime() const {
    const Pointer& finger = Pointer::current();
    const bool isBusy =
        finger.held() || finger.released() || finger.wheel() != 0 || *InputService::BlockButtonInputs > 0;
    return isBusy ? Game::current().time() : _lastTouchTime;
}

double FTUEService::LastOtherReminderTime(FTUESoftReminderId except) const {
    if (_reminder && _reminder->ReminderId != except) return Game::current().time();
    double last = _startTime;
    for (const auto& [id, time] : _reminderEndTimes) {
        if (id != except) last = std::max(last, time);
    }
    return last;
}

std::optional<FTUESectionId> FTUEService::ActiveFTUE() const {
    return _section ? std::optional(_section->Section.SectionId) : std::nullopt;
}

std::optional<FTUESoftReminderId> FTUEService::ActiveFTUESoftReminder() const {
    return _reminder ? std::optional(_reminder->ReminderId) : std::nullopt;
}

bool FTUEService::HasCompletedFTUE(FTUESectionId id) const {
    return _ftueSaveData && _ftueSaveData->HasCompletedFTUE(id);
}

bool FTUEService::HasBegunTheGame() const {
    return !FTUEEnabled || _activeCampaign->IsEvent() || HasCompletedFTUE(FTUESectionId::OnNewGameStart);
}

void FTUEService::MarkFTUECompleted(FTUESectionId id, bool completed) {
    if (_ftueSaveData) _ftueSaveData->SetFTUECompleted(id, completed);
    const auto watched = std::ranges::find(_sections, id, &FTUESection::SectionId);
    if (watched != _sections.end()) (*watched)->MarkReadyForQuerying(!completed && !_section);
}

Task<> FTUEService::BeginWatching() {
    co_await nextFrame();
    if (!FTUEEnabled) co_return;
    // If a game update has added levels, the lesson for finishing the last level must be able to run again.
    if (!_campaignProgress->IsInLastLevel()) MarkFTUECompleted(FTUESectionId::AllQuarriesDone, false);
    _sections = _sectionSettings.AllSections();
    _reminders = _reminderSettings.AllReminders();
    const Callback<> check = callback(&FTUEService::CheckForExecutableFTUEs);
    for (FTUESection* section : _sections) section->OnMet = check;
    for (FTUESoftReminder* reminder : _reminders) reminder->OnMet = check;
    _timeService->AddBatchTick(callback(&FTUEService::OnUpdate));
    LetGoOfWhatWasCutShortTwice();
    EnableOrDisableAutomaticFTUEConditionalChecks(!_section);
}

void FTUEService::LetGoOfWhatWasCutShortTwice() {
    for (FTUESection* section : _sections) {
        const FTUESectionId id = section->SectionId;
        if (!_ftueSaveData || _ftueSaveData->TimesBegun(id) < 2) continue;
        const SaveTransaction save(enumName(id) + " was cut short twice");
        section->ForceResolveSection(_ftueSaveData->NextStepOf(id));
        MarkFTUECompleted(id, true);
    }
}

// Stops the tutorial for the rest of the level. Clears the sections and reminders, because the services that they watch
// are about to be destroyed.
void FTUEService::StopForGood() {
    _beginning = {};
    _timeService->RemoveBatchTick(callback(&FTUEService::OnUpdate));
    EnableOrDisableAutomaticFTUEConditionalChecks(false);
    _sections.clear();
    _reminders.clear();
    if (_section)
        LeaveSection();
    else
        CancelFTUE();
}

// Some chains are met as soon as they are armed, but nothing starts until all chains are armed.
void FTUEService::EnableOrDisableAutomaticFTUEConditionalChecks(bool enabled) {
    {
        const ScopedFlag arming(_isArming);
        for (FTUESection* section : _sections) {
            const bool canRun = enabled && CanBeExecuted(*section);
            if (canRun && section->GoesOnLater && _ftueSaveData && _ftueSaveData->HasBegun(section->SectionId))
                section->GoOn();
            else
                section->MarkReadyForQuerying(canRun);
        }
        for (FTUESoftReminder* reminder : _reminders) reminder->MarkReadyForQuerying(enabled);
    }
    if (enabled) CheckForExecutableFTUEs();
}

void FTUEService::OnUpdate() {
    for (FTUESection* section : _sections) section->UpdateConditions();
    for (FTUESoftReminder* reminder : _reminders) reminder->UpdateConditions();
}

bool FTUEService::CanBeExecuted(const FTUESection& section) const {
    if (HasCompletedFTUE(section.SectionId)) return false;
    return _activeCampaign->IsEvent() ? section.IsAllowedInLTE() : section.IsAllowedInMainCampaign();
}

void FTUEService::CheckForExecutableFTUEs() {
    if (_isArming) return;
    for (const FTUESection* section : _sections) {
        if (!HasTurn(*section)) continue;
        if (section->IsOverPopup) return RunFTUE(section->SectionId, false, true);
        if (WantsPeace(*section))
            _newsScheduler->Bring("Lesson", callback([this](Task<>& showing) { showing = RunFirst(true); }));
        else
            _newsScheduler->Bring("PromptLesson", callback([this](Task<>& showing) { showing = RunFirst(false); }));
    }
    for (const FTUESoftReminder* reminder : _reminders) {
        if (reminder->MeetsConditions()) return RunFTUESoftReminder(reminder->ReminderId);
    }
}

bool FTUEService::HasTurn(const FTUESection& section) const {
    return section.MeetsConditions() && CanBeExecuted(section);
}

// Returns whether the section must wait a few minutes after other announcements. A section that was interrupted has
// already waited.
bool FTUEService::WantsPeace(const FTUESection& section) const {
    return section.IsNews && !(_ftueSaveData && _ftueSaveData->TimesBegun(section.SectionId) > 0);
}

Task<> FTUEService::RunFirst(bool wantsPeace) {
    const auto next = std::ranges::find_if(
        _sections, [&](const FTUESection* section) { return HasTurn(*section) && WantsPeace(*section) == wantsPeace; });
    if (next != _sections.end()) RunFTUE((*next)->SectionId, false, true);
    while (_section) co_await nextFrame();
}

void FTUEService::RunFTUE(FTUESectionId id, bool runIfAlreadyCompleted, bool saveCoreDataOnComplete) {
    FTUESection* section = _sectionSettings.GetFTUESection(id);
    if (!section || !FTUEEnabled || _section) return;
    const bool wasCompleted = HasCompletedFTUE(id);
    if (wasCompleted && !runIfAlreadyCompleted)
        return logInfo("Not running FTUE section {} as already completed", enumName(id));
    if (_reminder) EndReminder();
    EnableOrDisableAutomaticFTUEConditionalChecks(false);
    if (!wasCompleted) NoteBegin(id);
    _section.emplace(*section, !wasCompleted && (saveCoreDataOnComplete || section->RequiresImmediateSave));
    if (_ftueSaveData) _section->StepsBegun = section->StepToGoOnWith(_ftueSaveData->NextStepOf(id));
    logInfo("FTUEService: FTUE Section (Started): {}", enumName(id));
    _run = PlaySection();
    publish(StartedFTUEEvent{id, int(id)});
}

Task<> FTUEService::PlaySection() {
    {
        const TempBlockInput block;
        co_await nextFrame();  // let the game finish the action that triggered the section
    }
    FTUESection& section = _section->Section;
    co_await section.RunSection(_section->StepsBegun);
    EndSection();
}

// Counts the section's starts in the save, and saves at once. A lesson that the player can only escape by killing the
// game is therefore skipped after the second time.
void FTUEService::NoteBegin(FTUESectionId id) {
    if (!_ftueSaveData) return;
    ++_ftueSaveData->Begins[id];
    publish(SaveGameEvent{.Source = enumName(id) + " NoteBegin"});
}

// Records in the save where the section resumes if it is interrupted. This happens before the step runs, so a save that
// contains a gift also records that the gift was given. In a section with GoesOnLater, most steps also save the game.
void FTUEService::NoteStep(const StartedFTUEStepEvent& step) {
    if (!_section) return;
    _section->StepsBegun = step.FTUEStepIndex + 1;
    if (!_ftueSaveData) return;
    const FTUESection& section = _section->Section;
    const bool isGift = !section.Steps[size_t(step.FTUEStepIndex)]->CanComeAgain();
    if (section.GoesOnLater || isGift)
        _ftueSaveData->NextSteps[step.FTUESectionId] = section.StepToGoOnWith(step.FTUEStepIndex + isGift);
    if (!section.GoesOnLater || isGift) return;
    _section->Lock = {};
    publish(SaveGameEvent{.Source = enumName(section.SectionId) + " NoteStep"});
    _section->Lock = SaveLock::Take();
}

void FTUEService::LeaveSection() {
    _run = {};
    const std::string name = enumName(_section->Section.SectionId);
    const bool saves = _section->SavesAtEnd;
    _section.reset();
    if (saves) publish(SaveGameEvent{.ForceSave = true, .Source = name + " LeaveSection"});
    HidePanels();
    publish(InterruptedFTUEEvent());
}

void FTUEService::EndSection() {
    _run = {};
    FTUESection& section = _section->Section;
    const FTUESectionId id = section.SectionId;
    const bool saves = _section->SavesAtEnd;
    const double timeTaken = Game::current().realTime() - _section->StartTime;
    section.ForceResolveSection(_section->StepsBegun);
    MarkFTUECompleted(id, true);
    logInfo("FTUEService: FTUE Section (Completed): {}", enumName(id));
    _section.reset();
    if (saves) publish(SaveGameEvent{.ForceSave = true, .Source = enumName(id) + " RunFTUE"});
    EnableOrDisableAutomaticFTUEConditionalChecks(true);
    if (!FTUEActive()) HidePanels();
    publish(CompletedFTUEEvent{id, int(id), timeTaken});
}

void FTUEService::RunFTUESoftReminder(FTUESoftReminderId id) {
    if (!FTUEEnabled || FTUEActive()) return;
    logInfo("FTUEService: FTUE Reminder (Started): {}", enumName(id));
    _reminder = &_reminderSettings.GetFTUESoftReminder(id);
    _run = PlayReminder();
}

Task<> FTUEService::PlayReminder() {
    co_await nextFrame();
    try {
        co_await _reminder->RunReminder();
    } catch (const std::exception& error) {
        logException(error, "FTUEService");
    }
    EndReminder();
}

void FTUEService::EndReminder() {
    _run = {};
    const FTUESoftReminderId id = std::exchange(_reminder, nullptr)->ReminderId;
    _reminderEndTimes[id] = Game::current().time();
    logInfo("FTUEService: FTUE Reminder (Completed): {}", enumName(id));
    HidePanels();
}

void FTUEService::CancelFTUE() {
    if (_section)
        EndSection();
    else if (_reminder)
        EndReminder();
}

void FTUEService::HidePanels() {
    if (_panelService->ActivePanels().Contains(TollmarkPanelIds::FTUE_DARKENATOR))
        _panelService->Hide(TollmarkPanelIds::FTUE_DARKENATOR);
    PNL_FTUE_Dialogue::RunHideAnim(*_panelService);
}
