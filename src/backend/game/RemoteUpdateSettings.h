#pragma once
#include "engine/data/fields.h"

// The minimum versions that the backend requires, and how often the game checks them.
struct RemoteUpdateSettings {
    std::string MinClientVersion = "0.0.0";
    double RemoteConfigForceVersion = 0;
    std::string RUSRefreshSeconds = "30";
    FIELDS(MinClientVersion, RemoteConfigForceVersion, RUSRefreshSeconds)

    // Reads the settings, ignoring invalid values. RUSRefreshSeconds may be a string or a number.
    bool Read(Json json, FieldReader& reader) {
        if (Json* period = json.find("RUSRefreshSeconds"); period && period->isNumber()) {
            Json text = period->write();
            text.copyLocation(*period);
            *period = std::move(text);
        }
        return reader.read(typeOf<RemoteUpdateSettings>(), this, json);
    }
};
