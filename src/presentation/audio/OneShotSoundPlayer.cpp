#include "presentation/audio/OneShotSoundPlayer.h"

#include "engine/scene/scene.h"
#include "presentation/audio/AudioService.h"

// Returns null if there is no audio service, or it is not ready yet.
static SoundSystem* SoundOf(const SceneObject& object) {
    const AudioService* service = object.scope().find<AudioService>();
    return service && service->HasBeenInitialised() ? object.scope().find<SoundSystem>() : nullptr;
}

void OneShotSoundPlayer::Play(SoundId event, Vec3 position) const {
    if (SoundSystem* sound = SoundOf(object)) sound->play(event, position);
}
void OneShotSoundPlayer::PlayAttached(SoundId event, const SceneObject& to) const {
    if (SoundSystem* sound = SoundOf(object)) sound->play(event, to);
}
