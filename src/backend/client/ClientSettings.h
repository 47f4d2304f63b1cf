#pragma once
#include "engine/data/fields.h"

// What the backend client reports to the backend by itself.
struct LoggingSettings {
    bool UseTelemetry = true;  // else events go the way that the backend's own rules can act on
    bool LogErrors = false;
    int ErrorStacktraceMaxLines = 6, ErrorStacktraceMaxLength = 500, ErrorMessageMaxLength = 300;
    bool DataUploadLogsEnabled = false;  // changes of the player's data …
    bool DataUploadDiff = true;          // … as differences, not as whole values
    int DataUploadMaxDiffStringLength = 50;
    FIELDS(UseTelemetry, LogErrors, ErrorStacktraceMaxLines, ErrorStacktraceMaxLength, ErrorMessageMaxLength,
           DataUploadLogsEnabled, DataUploadDiff, DataUploadMaxDiffStringLength)
};

struct ClientSettings {
    struct LoggingSettings LoggingSettings;
    bool DebugToolsEnabled = true;  // the clock can be put forward for everybody, not only for developers
    FIELDS(LoggingSettings, DebugToolsEnabled)
};

// What is loaded after a login.
struct LoginDataFetchSettings {
    bool Inventory = false, PlayerTitleData = true, FastUserData = true, TitleData = true, Statistics = true;
};

// The versions of the backend's content that this build wants; empty for the current one.
struct PlayFabVersionLookup {
    std::string ServerScriptVersion, CatalogVersion, TitleDataVersion;
    FIELDS(ServerScriptVersion, CatalogVersion, TitleDataVersion)

    std::string ToString() const {
        return format("PlayFab Versions ::: Cloudscript - {}, Catalog - {}, Title Data - {}", ServerScriptVersion,
                      CatalogVersion, TitleDataVersion);
    }
};
