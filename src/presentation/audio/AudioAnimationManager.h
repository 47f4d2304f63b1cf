#pragma once
#include "engine/animation/clip_event.h"
#include "engine/scene/scene.h"
#include "engine/sound/id.h"

// A sound that is emitted by one part of a character.
struct AudioPositionalData {
    std::string ID;  // matches the text of a clip event
    SoundId AudioEvent;
    Ref<SceneObject> PositioningObject;
    bool AttachToGameObject = false;  // whether the sound follows the part
    FIELDS(ID, AudioEvent, PositioningObject, AttachToGameObject)
};

// A sound that plays at a set time in an animator state.
struct AudioAnimatorPositionalData {
    SoundId AudioEvent;
    bool AttachToGameObject = false, UsePositionData = false;
    FIELDS(AudioEvent, AttachToGameObject, UsePositionData)

    void Play(bool is3dSpace, const SceneObject& object) const;
};

// Plays a character's sounds on the events of its animation clips:
//
//     {"at": 0.4, "name": "PlayAudioEvent", "text": "event:/Quarry/DigSoft"}
//
// The text is the ID of an AudioPositionalData, or the path of a sound.
class AudioAnimationManager : public Component, public ClipListener {
public:
    bool Is3dSpace = true;  // false while the character is shown in the UI

    void OnClipEvent(Animator& animator, const ClipEvent& event, float weight) override;

protected:
    std::vector<AudioPositionalData> _audioPositioningData;

private:
    void Play(const AudioPositionalData& data) const;
};
