#pragma once
#include "engine/data/fields.h"

// Says what the backend client reports to the backend by itself.
struct LoggingSettings {
    bool UseTelemetry = true;  // if false, events are sent in the form that rules on the backend can react to
    bool LogErrors = false;
    int ErrorStacktraceMaxLines = 6, ErrorStacktraceMaxLength = 500, ErrorMessageMaxLength = 300;
    bool DataUploadLogsEnabled = false;  // whether changes of the player's data are reported
    bool DataUploadDiff = true;          // reports only the differences, not whole values
    int DataUploadMaxDiffStringLength = 50;
    FIELDS(UseTelemetry, LogErrors, ErrorStacktraceMaxLines, ErrorStacktraceMaxLength, ErrorMessageMaxLength,
           DataUploadLogsEnabled, DataUploadDiff, DataUploadMaxDiffStringLength)
};

struct ClientSettings {
    struct LoggingSettings LoggingSettings;
    bool DebugToolsEnabled = true;  // everybody can put the clock forward, not only developers
    FIELDS(LoggingSettings, DebugToolsEnabled)
};

// Says what is loaded after a login.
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
