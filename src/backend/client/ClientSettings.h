#pragma once
#include "engine/data/fields.h"

// Controls how events, errors and data changes are reported to the backend.
struct LoggingSettings {
    bool UseTelemetry = true;  // if false, events are sent as regular events, which can trigger backend rules
    bool LogErrors = false;
    int ErrorStacktraceMaxLines = 6, ErrorStacktraceMaxLength = 500, ErrorMessageMaxLength = 300;
    bool DataUploadLogsEnabled = false;  // whether changes to the player's data are reported
    bool DataUploadDiff = true;          // whether to report only the differences, not whole values
    int DataUploadMaxDiffStringLength = 50;
    FIELDS(UseTelemetry, LogErrors, ErrorStacktraceMaxLines, ErrorStacktraceMaxLength, ErrorMessageMaxLength,
           DataUploadLogsEnabled, DataUploadDiff, DataUploadMaxDiffStringLength)
};

struct ClientSettings {
    struct LoggingSettings LoggingSettings;
    bool DebugToolsEnabled = true;  // whether everybody, not just developers, can shift the server time for testing
    FIELDS(LoggingSettings, DebugToolsEnabled)
};

// The data to load after a login.
struct LoginDataFetchSettings {
    bool Inventory = false, PlayerTitleData = true, FastUserData = true, TitleData = true, Statistics = true;
};

// The versions of the backend's content that this build uses. An empty string means the current version.
struct PlayFabVersionLookup {
    std::string ServerScriptVersion, CatalogVersion, TitleDataVersion;
    FIELDS(ServerScriptVersion, CatalogVersion, TitleDataVersion)

    std::string ToString() const {
        return format("PlayFab Versions ::: Cloudscript - {}, Catalog - {}, Title Data - {}", ServerScriptVersion,
                      CatalogVersion, TitleDataVersion);
    }
};
