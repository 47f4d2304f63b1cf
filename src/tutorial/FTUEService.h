#pragma once
#include <map>
#include <optional>

#include "core/save/SaveHolds.h"
#include "core/save/data/Record.h"
#include "engine/base/game.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "presentation/api/InputBlocks.h"
#include "tutorial/api/IFTUEService.h"

class ActiveCampaign;
class CampaignProgress;
class ConfigService;
class FTUESection;
class FTUESoftReminder;
class IPlayerDataService;
class ITimeService;
class NewsScheduler;
class TollmarkUIPanelService;
struct FTUESaveDataStruct;
struct FTUESectionSettings;
struct FTUESoftReminderSaveData;
struct FTUESoftReminderSettings;
struct StartedFTUEStepEvent;

// Runs the tutorial (FTUE, first-time user experience). During a level, it checks the conditions of all sections and
// soft reminders, and runs one section or reminder at a time. When a section starts, the active reminder ends.
class FTUEService : public LivingObject, public IFTUEService, public Tickable {
public:
    FTUEService();
    ~FTUEService() override { end(); }
    void end() override;
    void Tick() override;

    static inline PerGame<bool> FTUEEnabled = true;  // if false, no section or reminder starts
    // The soft reminder whose bubble is shown, if any.
    static inline PerGame<std::optional<FTUESoftReminderId>> ShowingFTUESoftReminder;

    bool FTUEActive() const { return _section || _reminder; }
    std::optional<FTUESectionId> ActiveFTUE() const override;
    std::optional<FTUESoftReminderId> ActiveFTUESoftReminder() const;
    FTUESection* ActiveFTUESection() const { return _section ? &_section->Section : nullptr; }

    bool HasCompletedFTUE(FTUESectionId id) const override;
    bool HasBegunTheGame() const override;
    void MarkFTUECompleted(FTUESectionId id, bool completed);

    // Starts a section or reminder whose conditions are met. Most sections are only queued in the NewsScheduler, which
    // starts them when the player is free.
    void CheckForExecutableFTUEs();
    void RunFTUE(FTUESectionId id, bool runIfAlreadyCompleted, bool saveCoreDataOnComplete);
    void RunFTUESoftReminder(FTUESoftReminderId id);
    void CancelFTUE();  // ends the running section or reminder at once
    void OnUpdate();    // polls the armed conditions

    // These functions return timestamps for conditions, in seconds of game time.

    double LastTouchTime() const;
    // Returns when the last reminder other than `except` ended: now if one is shown, the level's start if there was
    // none.
    double LastOtherReminderTime(FTUESoftReminderId except) const;

private:
    // The state of the running section, and the locks that it holds.
    struct RunningSection {
        RunningSection(FTUESection& section, bool savesAtEnd);
        FTUESection& Section;
        const bool SavesAtEnd;
        const double StartTime;
        int StepsBegun = 0;
        SaveLock Lock;
        const InputBlockerHolder ScrollBlock;
    };

    void ListenForWhatRemindersTeach();
    void ListenForWhatIsFoundAlone();
    Task<> BeginWatching();
    void LetGoOfWhatWasCutShortTwice();
    void StopForGood();
    void EnableOrDisableAutomaticFTUEConditionalChecks(bool enabled);
    bool CanBeExecuted(const FTUESection& section) const;
    bool HasTurn(const FTUESection& section) const;
    bool WantsPeace(const FTUESection& section) const;
    Task<> RunFirst(bool wantsPeace);
    Task<> PlaySection();
    Task<> PlayReminder();
    void NoteBegin(FTUESectionId id);
    void NoteStep(const StartedFTUEStepEvent& step);
    void EndSection();
    void LeaveSection();  // ends the section without completing it, because the level ends
    void EndReminder();
    void HidePanels();

    Inject<ActiveCampaign> _activeCampaign;
    Inject<ConfigService> _configService;
    Inject<NewsScheduler> _newsScheduler;
    Inject<IPlayerDataService> _playerDataService;
    Inject<CampaignProgress> _campaignProgress;
    Inject<ITimeService> _timeService;
    Inject<TollmarkUIPanelService> _panelService;
    const FTUESectionSettings& _sectionSettings;
    const FTUESoftReminderSettings& _reminderSettings;
    Saved<FTUESaveDataStruct> _ftueSaveData;
    Saved<FTUESoftReminderSaveData> _softReminderSaveData;

    std::vector<FTUESection*> _sections;  // all sections; set by BeginWatching
    std::vector<FTUESoftReminder*> _reminders;
    bool _isArming = false;
    Task<> _beginning, _run;
    std::optional<RunningSection> _section;
    FTUESoftReminder* _reminder = nullptr;

    const double _startTime;
    double _lastTouchTime;
    std::map<FTUESoftReminderId, double> _reminderEndTimes;
};
