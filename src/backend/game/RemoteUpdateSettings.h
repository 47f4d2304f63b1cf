#pragma once
#include "engine/data/fields.h"

// The demands of the game's operators on a running build.
struct RemoteUpdateSettings {
    std::string MinClientVersion = "0.0.0";
    double RemoteConfigForceVersion = 0;
    std::string RUSRefreshSeconds = "30";
    FIELDS(MinClientVersion, RemoteConfigForceVersion, RUSRefreshSeconds)

    // Reads the settings. A value with a mistake counts as not given. RUSRefreshSeconds may also be a number.
    bool Read(Json json, FieldReader& reader) {
        if (Json* period = json.find("RUSRefreshSeconds"); period && period->isNumber()) {
            Json text = period->write();
            text.copyLocation(*period);
            *period = std::move(text);
        }
        return reader.read(typeOf<RemoteUpdateSettings>(), this, json);
    }
};
