#include "presentation/audio/AudioService.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/storage/content_downloader.h"
#include "engine/storage/preferences.h"
#include "outside/DeviceClock.h"
#include "presentation/assets/AddressableGroupDownloader.h"

static constexpr double cooldownSeconds = 0.05;
static constexpr double busRetrySeconds = 0.5;
static constexpr int busAttempts = 6;  // after this many failures, ApplyVolume stops waiting for the bus

Task<> AudioService::ManualStart(std::string contentGroup, std::string contentLabel, bool requiresDownload) {
    co_await ManualStart(std::vector<AudioBankGroup>{{contentGroup, contentLabel, requiresDownload}});
}

Task<> AudioService::ManualStart(std::vector<AudioBankGroup> banks) {
    try {
        std::vector<Task<>> loads;
        for (const AudioBankGroup& each : banks) loads.push_back(LoadAudioBanksFromAddressableGroup(each));
        for (Task<>& load : loads) co_await load;
        co_await until([this] { return !_sound->isLoadingBanks() && !_sound->isLoadingSamples(); });
        PlayMusic(MusicScene::Default);
        PlayAmbience(MusicScene::Default);
        co_await ApplyVolume();
        _hasBeenInitialised = true;
        publish(AudioSystemReadyEvent());
    } catch (const std::exception& error) {
        logException(error);
    }
}

Task<> AudioService::LoadAudioBanksFromAddressableGroup(AudioBankGroup banks) {
    co_await (banks.RequiresDownload ? _groupDownloader->DownloadAddressableGroup(banks.ContentGroup)
                                     : _groupDownloader->Initialize());
    const Result<std::vector<std::string>> names = co_await _content->locate({banks.ContentLabel});
    if (!names) {
        logError("Failed to load resource locations for group '{}': {}", banks.ContentGroup, names.error);
        co_return;
    }
    for (const std::string& name : *names) _sound->loadBank(name.substr(0, name.rfind('.')));
}

void AudioService::PlayMusic(MusicScene scene) {
    const MusicItem& item = Config().GetMusic(scene);
    SwitchTo(_music, item, item.musicEvent, AudioType::Music);
}

void AudioService::PlayAmbience(MusicScene scene) {
    const MusicItem& item = Config().GetMusic(scene);
    SwitchTo(_ambience, item, item.ambienceEvent, AudioType::Scene_Ambience);
}

void AudioService::SwitchTo(Loop& loop, const MusicItem& item, SoundId event, AudioType type) {
    if (loop.scene == item.scene) return;
    loop.scene = item.scene;
    StopLoopedAudio(loop.instance);
    loop.instance = event ? StartLoop(event, type, {}, {}) : SoundInstance();
}

void AudioService::PlaySFX(SoundId event, Vec3 position, const AudioParameters& parameters) {
    if (!event) return;
    if (SoundInstance instance = StartAudio(event, position, parameters)) {
        CheckSoundResult(instance.release(), "PlayOneShot: Releasing Audio");
    }
}

SoundInstance AudioService::PlayLoopedAudio(SoundId event, bool allowMultipleInstances, Vec3 position,
                                            const AudioParameters& parameters) {
    if (!event) return {};
    if (SoundInstance running = IsAudioPlaying(event); running && !allowMultipleInstances) return running;
    return StartLoop(event, AudioType::Object_Ambience, position, parameters);
}

SoundInstance AudioService::StartLoop(SoundId event, AudioType type, Vec3 position, const AudioParameters& parameters) {
    const SoundInstance instance = StartAudio(event, position, parameters);
    if (instance) _loopedAudios.push_back({event, instance, type});
    return instance;
}

void AudioService::StopLoopedAudio(SoundInstance instance, SoundStop how) {
    std::erase_if(_loopedAudios, [&](const PlayingAudioLoop& each) { return each.AudioInst == instance; });
    if (!instance) return;
    CheckSoundResult(instance.stop(how), "StopLoopedAudio: Stopping Audio");
    CheckSoundResult(instance.release(), "StopLoopedAudio: Releasing Audio");
}

SoundInstance AudioService::IsAudioPlaying(SoundId event) const {
    const auto found = std::ranges::find(_loopedAudios, event, &PlayingAudioLoop::AudioGUID);
    return found == _loopedAudios.end() ? SoundInstance() : found->AudioInst;
}

bool AudioService::CanAudioBePlayed(SoundId event) {
    const auto last = _lastPlayed.find(event);
    return last == _lastPlayed.end() || _clock->Seconds() - last->second > cooldownSeconds;
}

// Returns an empty instance if the sound started within the last `cooldownSeconds`, or cannot start. Out of earshot or
// during the event's own cooldown, the instance is valid but silent.
SoundInstance AudioService::StartAudio(SoundId event, Vec3 position, const AudioParameters& parameters) {
    if (!CanAudioBePlayed(event)) return {};
    SoundInstance instance = _sound->create(event);
    if (!instance) return {};
    _lastPlayed[event] = _clock->Seconds();
    CheckSoundResult(instance.setPosition(position), "StartAudio: Setting 3D Attributes");
    for (const AudioParameter& each : parameters) {
        const SoundResult global = _sound->setParameter(each.Name, each.Value);
        const SoundResult own = instance.setParameter(each.Name, each.Value);
        if (global == SoundResult::Ok || own == SoundResult::Ok) continue;
        CheckSoundResult(global,
                         format("StartAudio: Setting Global Parameter [{}] with value [{}]", each.Name, each.Value));
        CheckSoundResult(
            own, format("StartAudio: Setting EventInstance Parameter [{}] with value [{}]", each.Name, each.Value));
    }
    if (CheckSoundResult(instance.start(), "StartAudio: Starting Audio") == SoundResult::Ok) return instance;
    instance.release();
    return {};
}

SoundResult AudioService::CheckSoundResult(SoundResult result, std::string_view context) {
    if (result != SoundResult::Ok) logWarning("The sound system answers {}\nContext: {}", enumName(result), context);
    return result;
}

float AudioService::MusicVolume() const { return _preferences->getFloat("musicVol", 1); }
float AudioService::SFXVolume() const { return _preferences->getFloat("sfxVol", 1); }
float AudioService::AmbienceVolume() const { return _preferences->getFloat("ambVol", 1); }
void AudioService::SetMusicVolume(float volume) { SetVolume("musicVol", volume); }
void AudioService::SetSFXVolume(float volume) { SetVolume("sfxVol", volume); }
void AudioService::SetAmbienceVolume(float volume) { SetVolume("ambVol", volume); }

void AudioService::SetVolume(const char* preference, float volume) {
    _preferences->setFloat(preference, volume);
    run(ApplyVolume());
}

Task<> AudioService::ApplyVolume() {
    for (Bus& bus : _buses) {
        bus.failures = 0;
        bus.setting = SetBusVolume(&bus);
    }
    co_await until([this] {
        return std::ranges::all_of(
            _buses, [](const Bus& bus) { return !bus.setting.running() || bus.failures >= busAttempts; });
    });
}

// Sets the volume of a bus. Retries until the bus exists.
Task<> AudioService::SetBusVolume(Bus* bus) {
    while (true) {
        const float volume = clamp((this->*bus->volume)(), 0.f, 1.f);
        if (SoundBus found = _sound->bus(bus->path)) {
            CheckSoundResult(found.setVolume(volume), "");
            co_return;
        }
        if (++bus->failures <= busAttempts)
            CheckSoundResult(SoundResult::NoSuchBus, format("Setting Bus [{}] volume to [{}].", bus->path, volume));
        if (bus->failures == busAttempts) logError("Failed to set bus volume after multiple attempts. {}", bus->path);
        co_await seconds(busRetrySeconds);
    }
}
