#pragma once
#include "engine/data/fields.h"

// What the game's operators ask of a running build.
struct RemoteUpdateSettings {
    std::string MinClientVersion = "0.0.0";
    double RemoteConfigForceVersion = 0;
    std::string RUSRefreshSeconds = "30";
    FIELDS(MinClientVersion, RemoteConfigForceVersion, RUSRefreshSeconds)

    // A value with a mistake counts as not given. The period may be a number too.
    bool Read(Json json, FieldReader& reader) {
        if (Json* period = json.find("RUSRefreshSeconds"); period && period->isNumber()) {
            Json text = period->write();
            text.setPlace(*period);
            *period = std::move(text);
        }
        return reader.read(typeOf<RemoteUpdateSettings>(), this, json);
    }
};
