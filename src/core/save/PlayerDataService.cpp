#include "core/save/PlayerDataService.h"

#include <algorithm>
#include <utility>

#include "analytics/api/FireBaseEvents.h"
#include "backend/api/IBackendSessionInfo.h"
#include "backend/api/ICloudSave.h"
#include "backend/api/RemoteConfigMessages.h"
#include "core/application/IApplicationService.h"
#include "core/config/ActiveCampaign.h"
#include "core/save/LastSaveComingEvent.h"
#include "core/save/SaveAttemptedEvent.h"
#include "core/save/SaveRanges.h"
#include "core/save/SaveReplacedEvent.h"
#include "core/save/SavedDates.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/IAPSaveData.h"
#include "core/save/data/SaveVersion.h"
#include "core/time/ITimeService.h"
#include "core/time/TimeMessages.h"
#include "core/util/Random.h"
#include "core/util/SavePreferences.h"
#include "engine/base/log.h"
#include "engine/platform/events.h"
#include "engine/storage/data_folder.h"
#include "engine/storage/preferences.h"

static constexpr const char* BlockSavingKey = "Debug_BlockSaving";

// While data is being deleted, the program stays open for ClearSeconds. If the cloud takes longer, the program waits up
// to ClearCloudSeconds more.
static constexpr double ClearSeconds = 1, ClearCloudSeconds = 10;
static constexpr double ClearAgainSeconds = 5;  // the delay between attempts to clear the cloud

// A player who spends longer than this between two levels counts as away, even if the window is open.
static constexpr int64_t LongestBreakTicks = 15 * 60 * TicksPerSecond;

PlayerDataService::PlayerDataService() {
    on(_saveScheduler.OnDue, &PlayerDataService::Save);
    on([this](const RemoteConfigLoadedEvent&) { CheckDates(); });  // the settings limit how far ahead dates may be
    on([this](const ClockSetBackEvent&) { CheckDates(); });
    on([this](const ClockSetForwardEvent&) {
        if (GetSaveData() && _saveData.PlayerAccountData->ClockRollbackSaveData) CheckDates();
    });
    on([this](const SaveAttemptedEvent& save) {
        if (!save.HasReachedTheDisk && !ResettingSaveData) _saveScheduler.RepeatLater();
        // The preferences may have failed to save while the disk was full, so save them again.
        if (save.HasReachedTheDisk) SavePreferences(*_preferences);
    });
    on([this](const DataFolderMadeAnew&) {
        SavePreferences(*_preferences);
        _saveScheduler.Repeat();
    });
    on([this](const ProgramEnding&) { _lastSave = SaveForTheEnd(); });
    on([this](const ProgramEndQuery& end) { end.isTooEarly |= _lastSave.running() || _cloudSave->IsSyncing(); });
    on(_timeService->OnUpdate, &PlayerDataService::OnTimeUpdated);
    on(_timeService->OnFrameWithoutLevel, &PlayerDataService::OnTimeWatched);
    on(_applicationService->OnApplicationPaused, &PlayerDataService::OnApplicationPaused);
}

std::string PlayerDataService::GenerateUniqueId(int length) {
    constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";
    std::string id;
    for (int i = 0; i < length; ++i) id += letters[size_t(GameRandom->NextInt(int(letters.size())))];
    return id;
}

std::string PlayerDataService::GetPlayerId() {
    const std::string id = _backendSession->GetPlayerId();
    return id.empty() && GetSaveData() ? _saveData.PlayerAccountData->SaveVersion->FirstPlayerId : id;
}

bool PlayerDataService::BlockSaving() const { return _preferences->getInt(BlockSavingKey) == 1; }
void PlayerDataService::SetBlockSaving(bool block) { _preferences->setInt(BlockSavingKey, block); }

// Records the last moment of play, from which the time away is counted. If the clock jumps during a level, the level
// catches up at once, so the jump counts as play too.
void PlayerDataService::OnTimeUpdated() {
    _breakTicks = 0;
    if (GetSaveData()) Campaign()->LastSavedTime = _timeService->Now();
}

// Counts the time between two levels as play. Clock jumps are not counted here, because the next level catches up on
// them. Once the break reaches LongestBreakTicks, all of it counts as time away.
void PlayerDataService::OnTimeWatched(int64_t ticks) {
    if (!GetSaveData()) return;
    DateTime& lastMoment = Campaign()->LastSavedTime;
    const int64_t countedAsPlay = _breakTicks;
    _breakTicks += ticks;
    if (!lastMoment.Ticks() || countedAsPlay >= LongestBreakTicks) return;
    const bool hasGoneAway = _breakTicks >= LongestBreakTicks;
    lastMoment = hasGoneAway ? lastMoment - TimeSpan(countedAsPlay) : lastMoment + TimeSpan(ticks);
}

void PlayerDataService::OnApplicationPaused(bool paused, bool) {
    if (paused && GetSaveData()) ++_saveData.PlayerAccountData->SaveVersion->suspendedCount;
}

void PlayerDataService::CheckDates() {
    if (GetSaveData()) FitToClock(_saveData, _timeService->Now(), _activeCampaign->IsEvent());
}

Task<SaveData*> PlayerDataService::WaitForSaveData() {
    if (!GetSaveData()) co_await until([this] { return GetSaveData(); });
    co_return GetSaveData();
}

Task<> PlayerDataService::LoadLocalSaveFile() {
    _saveGameSource = _saveFile.Load(_localSaveData);
    co_return;
}

bool PlayerDataService::DoWithoutCloud() {
    const bool isPlayed = GetSaveData();
    if (!isPlayed && (_saveGameSource != SaveGameSources::LocalSaveFile || !_localSaveData.PlayerAccountData))
        return false;
    if (_cloud != CloudStates::Joined) return true;
    _cloud = CloudStates::NotAskedYet;
    if (isPlayed) run(JoinCloud(_saveData.PlayerAccountData->SaveVersion->LastSaved));
    return true;
}

// Returns whether the cloud no longer holds data that the player has deleted. That is certain once it holds a game that
// was started after the deletion.
static bool IsCleared(const SaveData& cloud, uint64_t deletions) {
    return deletions == 0 || (cloud.PlayerAccountData && cloud.PlayerAccountData->SaveVersion->Deletions >= deletions);
}

Task<bool> PlayerDataService::SetNewOrGetSaveDataIfNull() {
    // If an earlier version of the game could not finish a deletion, it left a save without an account. `Deletions`
    // makes this version finish the deletion.
    if (_saveGameSource == SaveGameSources::LocalSaveFile && !_localSaveData.PlayerAccountData)
        _localSaveData = NewGame({.Deletions = 1});
    SaveData cloud;
    try {
        if (_cloud == CloudStates::Joined) cloud = co_await _cloudSave->GetServerSaveData();
    } catch (const std::exception& error) {
        logException(error);
        co_return false;
    }
    _saveData = ChooseSave(cloud);
    _localSaveData = {};
    BringIntoRange(_saveData);
    SaveVersion& version = *_saveData.PlayerAccountData->SaveVersion;
    version.UniqueGameId = GenerateUniqueId(36);
    if (version.SaveNumber == 0) version.CountDeed();
    if (version.FirstPlayerId.empty()) version.FirstPlayerId = GetPlayerId();
    version.IncrementGameLoaded();
    version.SaveGameSource = enumName(_saveGameSource);
    if (_cloud == CloudStates::Joined && !IsCleared(cloud, version.Deletions)) run(ClearWhatWasDeleted());
    if (_cloud == CloudStates::NotAskedYet) run(JoinCloud(version.LastSaved));
    co_return true;
}

// Waits until the backend is reachable, then compares this game with the cloud's. Either the cloud's game replaces the
// local save file, or this game is uploaded.
Task<> PlayerDataService::JoinCloud(DateTime lastSaved) {
    SaveData cloud = co_await _cloudSave->GetServerSaveData();
    if (ResettingSaveData) co_return;
    SaveVersion& version = *_saveData.PlayerAccountData->SaveVersion;
    if (cloud.PlayerAccountData) {
        // Very old saves have no SaveNumber and are compared by date. Use this game's date from before the cloud was
        // reachable, because later saves have advanced it even if nothing was played. Also raise this game's load count
        // to at least the cloud's, so that this game wins a tie.
        version.LastSaved = lastSaved;
        version.LoadedGameCount =
            std::max(version.LoadedGameCount, cloud.PlayerAccountData->SaveVersion->LoadedGameCount);
        if (IsReplacedBy(cloud, _saveData)) {
            if (co_await ReplaceSave(std::move(cloud))) publish(SaveReplacedEvent());
            co_return;
        }
    }
    if (!IsCleared(cloud, version.Deletions)) co_return co_await ClearWhatWasDeleted();
    _cloud = CloudStates::Joined;
    _saveScheduler.Request({.ForceSave = true, .Source = "JoinCloud"});
}

SaveData PlayerDataService::NewGame(SaveVersion version) const {
    SaveData fresh{.PlayerAccountData = Record<AccountData>()};
    // Treat the new game as just backed up, so that it does not soon overwrite the cloud's backup, which may hold an
    // earlier game.
    version.LastBackUpSaved = _timeService->Now();
    *fresh.PlayerAccountData->SaveVersion = std::move(version);
    return fresh;
}

SaveData PlayerDataService::ChooseSave(const SaveData& cloud) {
    const SaveData& local = _localSaveData;
    if (!local.PlayerAccountData && !cloud.PlayerAccountData) {
        logInfo("SaveData Created!");
        _saveGameSource = SaveGameSources::NewSaveFile;
        return NewGame({});
    }
    if (!cloud.PlayerAccountData) {
        logInfo("SaveData Loaded: LocalSave was chosen as PlayFab is missing!");
        _saveGameSource = SaveGameSources::LocalSaveFile;
        return local;
    }
    // The cloud's save replaces a damaged local save, however recent. Otherwise, data that the damaged save has lost
    // would be lost in the cloud too. A copy of the damaged save was kept when it was loaded.
    if (!local.PlayerAccountData || _saveGameSource == SaveGameSources::Playfab_LocalCorrupted) {
        logInfo("SaveData Loaded: Playfab was chosen as the latest Save Data (missing local save)");
        if (local.PlayerAccountData)
            cloud.PlayerAccountData->IAPData->TakeMissingOrders(*local.PlayerAccountData->IAPData);
        return cloud;
    }
    if (!IsReplacedBy(cloud, local)) return local;
    _saveGameSource = SaveGameSources::Playfab_Latest;
    return cloud;
}

// Returns whether the cloud's save replaces the local one. If it does, the local save is copied first, unless the
// cloud's save includes all of its progress. The chosen save also takes over the rejected save's paid orders, unless
// the two belong to different players.
bool PlayerDataService::IsReplacedBy(const SaveData& cloud, const SaveData& local) {
    AccountData &theirs = *cloud.PlayerAccountData, &ours = *local.PlayerAccountData;
    const SaveConflictResolution choice = Choose(*ours.SaveVersion, *theirs.SaveVersion, _timeService->Now());
    logInfo("SaveData Loaded: {} was chosen as the latest Save Data: {}: PlayfabSave: {} - LocalSave: {}",
            choice.TakesTheirs ? "Playfab" : "LocalSave", enumName(choice.Reason),
            theirs.SaveVersion->LastSaved.ToIsoText(), ours.SaveVersion->LastSaved.ToIsoText());
    if (choice.Reason != SaveConflictReasons::OfAnotherPlayer)
        choice.TakesTheirs ? theirs.IAPData->TakeMissingOrders(*ours.IAPData)
                           : ours.IAPData->TakeMissingOrders(*theirs.IAPData);
    if (!choice.TakesTheirs) return false;
    if (choice.KeepsOther) _saveFile.KeepCopy("replaced");
    if (choice.Reason == SaveConflictReasons::BegunAfterADeletion) _saveFile.RemoveDeletedCopies(*theirs.SaveVersion);
    return true;
}

Task<bool> PlayerDataService::WaitUntilSaved() {
    if (_saveScheduler.IsInTransaction()) co_await until([this] { return !_saveScheduler.IsInTransaction(); });
    if (!CanSave()) co_return false;
    _saveScheduler.ForceWhatWaits();
    if (!co_await _saveFile.WaitUntilWritten()) co_return false;
    // Another game may have replaced the written save in the meantime, or may still replace it.
    co_return !ResettingSaveData && _cloud == CloudStates::Joined;
}

void PlayerDataService::Save(const SaveGameEvent& request) {
    if (!CanSave()) return;
    if (_saveScheduler.IsLocked()) publish(ForcedSaveComingEvent{});
    const DateTime now = _timeService->Now();
    SaveVersion& version = *_saveData.PlayerAccountData->SaveVersion;
    version.LastSaved = now;
    if (_saveScheduler.TakeHasPlayed()) version.CountDeed();
    if (_cloud == CloudStates::Joined)
        run(_cloudSave->TriggerSyncData(_saveData, now, request.Source, request.ForceSave, false));
    _saveFile.Write(_saveData, request.Source);
}

// Saves before the program exits. If an earlier upload is still running, the cloud does not accept this save, so it is
// repeated after that upload.
Task<> PlayerDataService::SaveForTheEnd() {
    publish(LastSaveComingEvent{});
    const SaveGameEvent request{.ForceSave = true, .Source = "ProgramEnding"};
    const bool wasSyncing = _cloudSave->IsSyncing();
    _saveScheduler.Request(request);
    if (!wasSyncing) co_return;
    co_await until([this] { return !_cloudSave->IsSyncing(); });
    _saveScheduler.Request(request);
}

// Replaces the game with a new one, first here and then in the cloud. The new game counts as a newer version of the old
// one, so it also replaces the old game on the player's other devices. If the cloud cannot be cleared now, the next
// start clears it. If the program is killed before the new game is on disk, the old game remains.
Task<> PlayerDataService::ClearData() {
    ResettingSaveData = true;
    const Saved<AccountData> deleted = _saveData.PlayerAccountData;
    SaveVersion version = deleted ? *deleted->SaveVersion : SaveVersion();
    version.LoadedGameCount = 0;
    ++version.Deletions;
    const SaveData fresh = NewGame(std::move(version));
    if (deleted) fresh.PlayerAccountData->IAPData->DeliveredOrders = deleted->IAPData->DeliveredOrders;
    _saveFile.Write(fresh, "ClearData");
    co_await _saveFile.WaitUntilWritten() ? _saveFile.RemoveCopies() : _saveFile.Remove();
    Task<bool> cloud = BeginAnewInCloud(fresh);
    co_await seconds(ClearSeconds);
    if (!co_await within(ClearCloudSeconds, std::move(cloud)))
        FireBaseEvents::LogFailure("The data in the cloud could not be deleted; the next start tries again");
    publish(QuitProgram{});
}

Task<bool> PlayerDataService::ClearCloud() {
    try {
        co_return co_await _cloudSave->TriggerSyncData({}, _timeService->Now(), "ClearData", true, true);
    } catch (const std::exception& error) {
        logException(error);
        co_return false;
    }
}

// Deletes the cloud's data and uploads the new game, which then also replaces the old game on the player's other
// devices.
Task<bool> PlayerDataService::BeginAnewInCloud(SaveData fresh) {
    if (!co_await ClearCloud()) co_return false;
    co_return co_await _cloudSave->TriggerSyncData(std::move(fresh), _timeService->Now(), "ClearData", true, true);
}

// Removes this device's copies of deleted games, then retries clearing the cloud until it succeeds. Nothing new is
// uploaded until then.
Task<> PlayerDataService::ClearWhatWasDeleted() {
    _cloud = CloudStates::BeingCleared;
    _saveFile.RemoveDeletedCopies(*_saveData.PlayerAccountData->SaveVersion);
    while (!co_await ClearCloud()) co_await seconds(ClearAgainSeconds);
    _cloud = CloudStates::Joined;
    _saveScheduler.Request({.ForceSave = true, .Source = "ClearWhatWasDeleted"});
}

Task<> PlayerDataService::CloudClearData() {
    ResettingSaveData = true;
    Task<bool> cloud = ClearCloud();
    co_await seconds(ClearSeconds);
    if (!co_await within(ClearCloudSeconds, std::move(cloud))) logError("The data in the cloud could not be deleted");
    publish(QuitProgram{});
}

Task<> PlayerDataService::ReplaceSaveAndQuit(SaveData save) {
    if (co_await ReplaceSave(std::move(save))) publish(QuitProgram{});
}

// Overwrites this game's save with another game, and blocks all further saves. Returns false if writing fails; this
// game then continues as before.
Task<bool> PlayerDataService::ReplaceSave(SaveData save) {
    ResettingSaveData = true;
    _saveFile.Write(std::move(save), "LoadSaveData");
    ResettingSaveData = co_await _saveFile.WaitUntilWritten();
    co_return ResettingSaveData;
}

Task<> PlayerDataService::LocalClearData() {
    ResettingSaveData = true;
    _saveFile.SetAside();
    co_await seconds(ClearSeconds);
    publish(QuitProgram{});
}
