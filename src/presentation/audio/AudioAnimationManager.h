#pragma once
#include "engine/animation/clip_event.h"
#include "engine/scene/scene.h"
#include "engine/sound/id.h"

// A sound of a character that comes from one of its parts.
struct AudioPositionalData {
    std::string ID;  // the text of the clip's event
    SoundId AudioEvent;
    Ref<SceneObject> PositioningObject;
    bool AttachToGameObject = false;  // it follows the part
    FIELDS(ID, AudioEvent, PositioningObject, AttachToGameObject)
};

// A sound of a moment in an animator's state.
struct AudioAnimatorPositionalData {
    SoundId AudioEvent;
    bool AttachToGameObject = false, UsePositionData = false;
    FIELDS(AudioEvent, AttachToGameObject, UsePositionData)

    void Play(bool is3dSpace, const SceneObject& object) const;
};

// Lets a character be heard where its clips say so: {"at": 0.4, "name": "PlayAudioEvent", "text":
// "event:/Quarry/DigSoft"}. The text is the ID of one of its positional sounds, or an event's path.
class AudioAnimationManager : public Component, public ClipListener {
public:
    bool Is3dSpace = true;  // not while the character is shown in the interface

    void OnClipEvent(Animator& animator, const ClipEvent& event, float weight) override;

protected:
    std::vector<AudioPositionalData> _audioPositioningData;

private:
    void Play(const AudioPositionalData& data) const;
};
