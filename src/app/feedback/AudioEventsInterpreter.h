#pragma once
#include <deque>

#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "presentation/audio/AudioService.h"

class ActiveCampaign;
class ConfigService;
class GameStateService;
class IApplicationService;
struct GameStateUpdatedEvent;
struct LevelCompletedEvent;
struct LevelStartedEvent;
struct NewPetOutfitSelectedEvent;
struct OnAdFinishedEvent;
struct OnAdStartedEvent;
struct SaveDataLoadedEvent;
struct SetDefaultMusicEvent;
struct SettingsUpdatedEvent;

// Plays a sound when a message tells that something has happened in the game. AudioCues.cpp says which cue belongs to
// each message, and AudioConfig which sound belongs to the cue.
class AudioEventsInterpreter : public LivingObject {
public:
    AudioEventsInterpreter();
    std::vector<std::string> Cues() const;  // the names of all cues that may be played

private:
    void OnAudioSystemReadyEvent();
    void OnSaveDataLoaded(const SaveDataLoadedEvent&) { run(OpenGate()); }
    Task<> OpenGate();

    // These functions make the table of all cues; see AudioCues.cpp. `when` decides whether a message is heard, and
    // `with` gives the parameters of the sound.
    void BuildSFXList();
    void BuildLoopedAudioList();
    template <class Message>
    void Play(std::string cue, bool (*when)(const Message&) = nullptr,
              AudioParameters (*with)(const Message&) = nullptr);
    template <class... Messages>
    void PlayNamesakes(const std::string& group);
    struct LoopedCue {
        std::string name;
        SoundInstance instance{};
    };
    template <class Start, class End>
    LoopedCue& Loop(std::string cue, bool (*starts)(const Start&) = nullptr, bool (*ends)(const End&) = nullptr);
    const AudioEventItem* FindCue(const std::string& cue, const char* message) const;
    void ForcePlayAudio(LoopedCue& cue, const char* message);
    void ForceStopAudio(LoopedCue& cue, const char* message);

    // These functions set the parameters that any sound may depend on: the game's state, the land and the pet's outfit.
    void OnGameStateUpdated(const GameStateUpdatedEvent&);
    std::string SoundOfLand(const std::string& levelId) const;  // empty if the land has no sound of its own
    void OnLevelStarted(const LevelStartedEvent& level);
    void OnPetOutfitSelected(const NewPetOutfitSelectedEvent& message);

    void OnSettingsUpdated(const SettingsUpdatedEvent& message);
    void PlaySFXPreview();

    void StopObjectAmbience();
    void OnSetDefaultMusic(const SetDefaultMusicEvent&) { _audioService->PlayMusic(MusicScene::Default); }
    void OnAdStarted(const OnAdStartedEvent&) { SetPaused(true); }
    void OnAdFinished(const OnAdFinishedEvent&) { SetPaused(false); }
    void SetPaused(bool paused);

    std::deque<std::string> _cues;
    std::deque<LoopedCue> _loopedCues;
    bool _isReadyToPlaySFX = false;  // false until the first level is built, which would make noise
    std::vector<std::string> _sfxPreviewItems;
    size_t _nextSFXPreview = 0;
    double _nextSFXPreviewTime = 0;

    Inject<AudioService> _audioService;
    Inject<SoundSystem> _sound;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ConfigService> _configService;
    Inject<GameStateService> _gameStateService;
    Inject<IApplicationService> _applicationService;
};
