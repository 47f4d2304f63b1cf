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

// Plays sounds in response to game messages. AudioCues.cpp maps messages to cues, and AudioConfig maps cues to sounds.
class AudioEventsInterpreter : public LivingObject {
public:
    AudioEventsInterpreter();
    std::vector<std::string> Cues() const;  // the names of all cues that may be played

private:
    void OnAudioSystemReadyEvent();
    void OnSaveDataLoaded(const SaveDataLoadedEvent&) { run(OpenGate()); }
    Task<> OpenGate();

    // These functions register and play the cues; see AudioCues.cpp. `when` filters the messages, and `with` returns
    // the sound's parameters.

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

    // These functions set the global sound parameters: the game state, the event or land, and the pet's outfit.

    void OnGameStateUpdated(const GameStateUpdatedEvent&);
    std::string SoundOfLand(const std::string& levelId) const;  // empty if the land has no sounds of its own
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
    bool _isReadyToPlaySFX = false;  // false until the first level has loaded, so that loading plays no sound effects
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
