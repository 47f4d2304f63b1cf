#include "app/feedback/AudioEventsInterpreter.h"

#include "ads/api/AdMessages.h"
#include "app/api/GameModeMessages.h"
#include "collections/api/PetOutfitMessages.h"
#include "core/application/IApplicationService.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/SaveMessages.h"
#include "core/util/RandomPicks.h"
#include "engine/base/log.h"
#include "level/api/LevelLayoutSet.h"
#include "level/api/LevelMessages.h"
#include "level/api/MiningGameMessages.h"
#include "level/layout/LevelLayout.h"
#include "level/layout/LevelScenery.h"
#include "presentation/api/MusicMessages.h"
#include "presentation/audio/CampaignAudioSettings.h"
#include "presentation/input/GameStateService.h"
#include "ui/api/SettingsMessages.h"

static constexpr double secondsAfterLoading = 0.5;
static constexpr double secondsBetweenPreviews = 0.35;

AudioEventsInterpreter::AudioEventsInterpreter()
    : _sfxPreviewItems{"Workers.PurchasedWorker", "Workers.ReleasedWorkerFromBox", "Workers.WorkerAssignedToObstacle",
                       "Workers.WorkerPickedUpByPlayer", "Workers.WorkersMerged"} {
    if (_audioService->HasBeenInitialised()) OnAudioSystemReadyEvent();
    on([this](const AudioSystemReadyEvent&) {
        // the message is sent again when an event loads its own sound banks
        if (_cues.empty()) OnAudioSystemReadyEvent();
    });
}

void AudioEventsInterpreter::OnAudioSystemReadyEvent() {
    BuildSFXList();
    BuildLoopedAudioList();
    on(&AudioEventsInterpreter::OnSetDefaultMusic);
    on(&AudioEventsInterpreter::OnSaveDataLoaded);
    on(&AudioEventsInterpreter::OnLevelStarted);
    on(&AudioEventsInterpreter::OnPetOutfitSelected);
    on([this](const LevelCompletedEvent&) { StopObjectAmbience(); });
    on([this](const ActiveScopeDisposedEvent&) { StopObjectAmbience(); });
    on(&AudioEventsInterpreter::OnGameStateUpdated);
    on(&AudioEventsInterpreter::OnSettingsUpdated);
    on(&AudioEventsInterpreter::OnAdStarted);
    on(&AudioEventsInterpreter::OnAdFinished);
    // Also resume the sound here, because OnAdFinishedEvent is only sent if the ad's reward was earned.
    on(_applicationService->OnApplicationCatchUp, [this] { SetPaused(false); });
}

std::vector<std::string> AudioEventsInterpreter::Cues() const {
    std::vector<std::string> cues = _sfxPreviewItems;
    cues.insert(cues.end(), _cues.begin(), _cues.end());
    for (const LoopedCue& loop : _loopedCues) cues.push_back(loop.name);
    return cues;
}

Task<> AudioEventsInterpreter::OpenGate() {
    co_await seconds(secondsAfterLoading);
    _isReadyToPlaySFX = true;
}

const AudioEventItem* AudioEventsInterpreter::FindCue(const std::string& cue, const char* message) const {
    const AudioEventItem* item = _audioService->Config().GetAudioEvent(cue);
    if (!item) {
        logWarning("Audio Invoked for GameEvent \"{}\". But AudioEvent: \"{}\" does not exist in the AudioConfig.",
                   message, cue);
    }
    return item;
}

void AudioEventsInterpreter::ForcePlayAudio(LoopedCue& cue, const char* message) {
    const AudioEventItem* item = FindCue(cue.name, message);
    if (!item) return;
    logInfo("Audio Invoked for GameEvent \"{}\". AudioEvent: \"{}\". Params: \"null\"", message, cue.name);
    cue.instance = _audioService->PlayLoopedAudio(item->SoundEvent);
}

void AudioEventsInterpreter::ForceStopAudio(LoopedCue& cue, const char* message) {
    logInfo("Audio Ended for GameEvent \"{}\". AudioEvent: \"{}\"", message, cue.name);
    _audioService->StopLoopedAudio(cue.instance);
}

void AudioEventsInterpreter::OnGameStateUpdated(const GameStateUpdatedEvent&) {
    const GameStateTypes state = _gameStateService->CurrentGameState();
    AudioService::CheckSoundResult(
        _sound->setParameter("GameState", float(state)),
        format("state: Setting Parameter [GameState] with value [{} -> {}]", enumName(state), int(state)));
    // Has no effect for states without their own music, so the current music continues.
    _sound->setParameter("MusicPlace", enumName(state));
}

std::string AudioEventsInterpreter::SoundOfLand(const std::string& levelId) const {
    const auto* levels = _configService->GetDynamicConfig<LevelLayoutSet>();
    const LevelLayout* level = levels ? levels->GetLevel(levelId) : nullptr;
    return level ? Scenery::Of(level->BackgroundAddressableId).sound : "";
}

// Sets GlobalLTEState, the parameter that selects the music and ambience for the current event or, in the main
// campaign, for the level's land.
void AudioEventsInterpreter::OnLevelStarted(const LevelStartedEvent& level) {
    const std::string& id = _activeCampaign->Id();
    const auto* settings = _configService->GetDynamicConfig<CampaignAudioSettings>();
    std::string label = _activeCampaign->IsEvent() ? "" : SoundOfLand(level.levelId);
    if (label.empty()) label = settings && !settings->AudioLTEID.empty() ? settings->AudioLTEID : id;
    AudioService::CheckSoundResult(_sound->setParameter("GlobalLTEState", label),
                                   format("{}: Setting Parameter [GlobalLTEState] with value {}", id, label));
}

void AudioEventsInterpreter::OnPetOutfitSelected(const NewPetOutfitSelectedEvent& message) {
    AudioService::CheckSoundResult(
        _sound->setParameter("GlobalPetOutfitID", message.PetOutfitAudioID),
        format("Setting Parameter [GlobalPetOutfitID] with value {}", message.PetOutfitAudioID));
}

void AudioEventsInterpreter::OnSettingsUpdated(const SettingsUpdatedEvent& message) {
    if (message.MusicVol) _audioService->SetMusicVolume(*message.MusicVol);
    if (!message.SFXVol) return;
    _audioService->SetSFXVolume(*message.SFXVol);
    _audioService->SetAmbienceVolume(*message.SFXVol);
    PlaySFXPreview();
}

// Plays a sample sound at the new volume, throttled while the player drags the slider.
void AudioEventsInterpreter::PlaySFXPreview() {
    const double now = Game::current().time();
    if (now < _nextSFXPreviewTime) return;
    _nextSFXPreviewTime = now + secondsBetweenPreviews;
    if (_nextSFXPreview == 0) Shuffle(_sfxPreviewItems);
    const AudioEventItem* item = _audioService->Config().GetAudioEvent(_sfxPreviewItems[_nextSFXPreview]);
    _nextSFXPreview = (_nextSFXPreview + 1) % _sfxPreviewItems.size();
    if (item) _audioService->PlaySFX(item->SoundEvent);
}

void AudioEventsInterpreter::StopObjectAmbience() {
    const std::vector<PlayingAudioLoop> running = _audioService->LoopedAudiosCurrentlyPlaying();
    for (const PlayingAudioLoop& each : running) {
        if (each.Type == AudioType::Object_Ambience) _audioService->StopLoopedAudio(each.AudioInst);
    }
}

// Pauses the master bus. SoundSystem::suspend() would be undone when a minimised window is restored.
void AudioEventsInterpreter::SetPaused(bool paused) {
    AudioService::CheckSoundResult(
        _sound->bus("bus:/").setPaused(paused),
        paused ? "OnAdStartedEvent: Pausing Audio Events" : "OnAdFinishedEvent: Un-Pausing Audio Events");
}
