#pragma once
#include <map>
#include <optional>

#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/sound/sound.h"
#include "presentation/audio/AudioConfig.h"

class AddressableGroupDownloader;
class ContentDownloader;
class DeviceClock;
class Preferences;

// Sent whenever sound banks have been loaded and sounds can be played.
struct AudioSystemReadyEvent {};

struct AudioBankGroup {
    std::string ContentGroup, ContentLabel;
    bool RequiresDownload = false;
};

struct AudioParameter {
    std::string Name;
    float Value = 0;
};
using AudioParameters = std::vector<AudioParameter>;

enum class AudioType { Music, Scene_Ambience, Object_Ambience };

struct PlayingAudioLoop {
    SoundId AudioGUID;
    SoundInstance AudioInst;
    AudioType Type;
};

// Loads the sound banks, plays music, ambience and sound effects, and applies the player's volume settings.
class AudioService : public LivingObject {
public:
    // Loads these sound banks, then starts the music and ambience. Errors are logged.
    Task<> ManualStart(std::vector<AudioBankGroup> banks);
    Task<> ManualStart(std::string contentGroup, std::string contentLabel, bool requiresDownload);
    bool HasBeenInitialised() const { return _hasBeenInitialised; }
    const AudioConfig& Config() const { return *_audioConfig; }

    void PlayMusic(MusicScene scene);
    void PlayAmbience(MusicScene scene);

    // Plays a one-shot sound. Does nothing if the event is empty, or was last started less than 0.05 s ago.
    void PlaySFX(SoundId event, Vec3 position = {}, const AudioParameters& parameters = {});
    SoundInstance PlayLoopedAudio(SoundId event, bool allowMultipleInstances = false, Vec3 position = {},
                                  const AudioParameters& parameters = {});
    void StopLoopedAudio(SoundInstance instance, SoundStop how = SoundStop::AtOnce);
    // Returns the running loop for this event; empty if there is none.
    SoundInstance IsAudioPlaying(SoundId event) const;
    const std::vector<PlayingAudioLoop>& LoopedAudiosCurrentlyPlaying() const { return _loopedAudios; }

    // The player's volume settings range from 0 to 1, and are saved on this device.
    float MusicVolume() const;
    float SFXVolume() const;
    float AmbienceVolume() const;
    void SetMusicVolume(float volume);
    void SetSFXVolume(float volume);
    void SetAmbienceVolume(float volume);

    // Logs a failure, and returns the result.
    static SoundResult CheckSoundResult(SoundResult result, std::string_view context);

private:
    struct Loop {
        std::optional<MusicScene> scene;  // none until a scene is chosen
        SoundInstance instance;
    };
    struct Bus {
        const char* path;
        float (AudioService::*volume)() const;
        int failures = 0;
        Task<> setting{};
    };
    Task<> LoadAudioBanksFromAddressableGroup(AudioBankGroup banks);
    void SwitchTo(Loop& loop, const MusicItem& item, SoundId event, AudioType type);
    SoundInstance StartLoop(SoundId event, AudioType type, Vec3 position, const AudioParameters& parameters);
    SoundInstance StartAudio(SoundId event, Vec3 position, const AudioParameters& parameters);
    bool CanAudioBePlayed(SoundId event);
    void SetVolume(const char* preference, float volume);
    Task<> ApplyVolume();
    Task<> SetBusVolume(Bus* bus);

    Asset<AudioConfig> _audioConfig{"settings/presentation/AudioConfig"};
    bool _hasBeenInitialised = false;
    Loop _music, _ambience;
    std::vector<PlayingAudioLoop> _loopedAudios;
    std::map<SoundId, double> _lastPlayed;  // when each event was last started, in seconds of the device clock
    Bus _buses[2] = {{"bus:/Music", &AudioService::MusicVolume}, {"bus:/SFX", &AudioService::SFXVolume}};

    Inject<SoundSystem> _sound;
    Inject<AddressableGroupDownloader> _groupDownloader;
    Inject<ContentDownloader> _content;
    Inject<Preferences> _preferences;
    Inject<DeviceClock> _clock;
};
