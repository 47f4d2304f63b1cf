#pragma once
#include "engine/data/content.h"
#include "engine/sound/id.h"

ENUM(MusicScene, Default)

// Maps a cue, such as "Course.ObstacleDestroyed", to its sound.
struct AudioEventItem {
    std::string TypeName;
    SoundId SoundEvent;
    FIELDS(TypeName, SoundEvent)
};

struct MusicItem {
    MusicScene scene = MusicScene::Default;
    SoundId musicEvent, ambienceEvent;  // empty: silence
    FIELDS(scene, musicEvent, ambienceEvent)
};

struct AudioConfig : AssetObject {
    std::vector<AudioEventItem> audioEvents;
    std::vector<MusicItem> musicEvents;

    const AudioEventItem* GetAudioEvent(std::string_view typeName) const;  // returns null if the cue has no sound
    const MusicItem& GetMusic(MusicScene scene) const;  // returns the music of Default if the scene has none
};
