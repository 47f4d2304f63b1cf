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

// Sent when sound can be used.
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

// Loads the banks of the game's sounds, keeps music and ambience going, and plays sounds at the volumes that the player
// has chosen.
class AudioService : public LivingObject {
public:
    // Loads further banks and starts the music. What goes wrong is logged.
    Task<> ManualStart(std::vector<AudioBankGroup> banks);
    Task<> ManualStart(std::string contentGroup, std::string contentLabel, bool requiresDownload);
    bool HasBeenInitialised() const { return _hasBeenInitialised; }
    const AudioConfig& Config() const { return *_audioConfig; }

    void PlayMusic(MusicScene scene);
    void PlayAmbience(MusicScene scene);

    // Plays a sound once. Does nothing for an empty event, or if the same event began less than a twentieth of a second
    // ago.
    void PlaySFX(SoundId event, Vec3 position = {}, const AudioParameters& parameters = {});
    SoundInstance PlayLoopedAudio(SoundId event, bool allowMultipleInstances = false, Vec3 position = {},
                                  const AudioParameters& parameters = {});
    void StopLoopedAudio(SoundInstance instance, SoundStop how = SoundStop::AtOnce);
    SoundInstance IsAudioPlaying(SoundId event) const;  // returns the loop that plays the event; empty if there is none
    const std::vector<PlayingAudioLoop>& LoopedAudiosCurrentlyPlaying() const { return _loopedAudios; }

    // The player's volumes go from 0 to 1, and are kept on this device.
    float MusicVolume() const;
    float SFXVolume() const;
    float AmbienceVolume() const;
    void SetMusicVolume(float volume);
    void SetSFXVolume(float volume);
    void SetAmbienceVolume(float volume);

    static SoundResult CheckSoundResult(SoundResult result, std::string_view context);  // logs a failure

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
    std::map<SoundId, double> _lastPlayed;  // when each event last began, in seconds of the device's clock
    Bus _buses[2] = {{"bus:/Music", &AudioService::MusicVolume}, {"bus:/SFX", &AudioService::SFXVolume}};

    Inject<SoundSystem> _sound;
    Inject<AddressableGroupDownloader> _groupDownloader;
    Inject<ContentDownloader> _content;
    Inject<Preferences> _preferences;
    Inject<DeviceClock> _clock;
};
