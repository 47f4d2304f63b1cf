#include "presentation/audio/AudioAnimationManager.h"

#include <algorithm>

#include "engine/scene/prefab.h"
#include "presentation/audio/OneShotSoundPlayer.h"

CONTENT(AudioAnimationManager, Is3dSpace, "audioPositioningData", _audioPositioningData)

static constexpr float leastWeight = 0.01f;

void AudioAnimationManager::OnClipEvent(Animator&, const ClipEvent& event, float weight) {
    if (event.name != "PlayAudioEvent" || weight < leastWeight) return;
    const OneShotSoundPlayer sound{object()};
    if (_audioPositioningData.empty() || !Is3dSpace)
        return sound.Play(event.text, Is3dSpace ? object().position() : Vec3());

    const auto data = std::ranges::find(_audioPositioningData, event.text, &AudioPositionalData::ID);
    if (data == _audioPositioningData.end()) return sound.PlayAttached(event.text, object());
    if (weight >= 0.5f) Play(*data);  // While two clips blend, only the dominant one is heard.
}

void AudioAnimationManager::Play(const AudioPositionalData& data) const {
    const SceneObject& part = data.PositioningObject ? *data.PositioningObject : object();
    const OneShotSoundPlayer sound{object()};
    if (data.AttachToGameObject) {
        sound.PlayAttached(data.AudioEvent, part);
    } else {
        sound.Play(data.AudioEvent, part.position());
    }
}

void AudioAnimatorPositionalData::Play(bool is3dSpace, const SceneObject& object) const {
    const OneShotSoundPlayer sound{object};
    if (AttachToGameObject) {
        sound.PlayAttached(AudioEvent, object);
    } else {
        sound.Play(AudioEvent, UsePositionData && is3dSpace ? object.position() : Vec3());
    }
}
