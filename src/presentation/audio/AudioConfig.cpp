#include "presentation/audio/AudioConfig.h"

#include <algorithm>

#include "engine/base/error.h"
#include "engine/base/log.h"

CONTENT(AudioConfig, audioEvents, musicEvents)

const AudioEventItem* AudioConfig::GetAudioEvent(std::string_view typeName) const {
    const auto found = std::ranges::find(audioEvents, typeName, &AudioEventItem::TypeName);
    return found == audioEvents.end() ? nullptr : &*found;
}

const MusicItem& AudioConfig::GetMusic(MusicScene scene) const {
    const auto find = [this](MusicScene wanted) { return std::ranges::find(musicEvents, wanted, &MusicItem::scene); };
    if (const auto found = find(scene); found != musicEvents.end()) return *found;
    logWarning("AudioConfig.GetMusic: Tried to Get Music info for [{}] but no info could be found. Falling back to {}.",
               enumName(scene), enumName(MusicScene::Default));
    if (const auto found = find(MusicScene::Default); found != musicEvents.end()) return *found;
    throw Error("AudioConfig: Cannot find default music event!");
}
