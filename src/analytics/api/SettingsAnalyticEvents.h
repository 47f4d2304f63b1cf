#pragma once
#include "engine/data/fields.h"
#include "ui/api/SettingsMessages.h"

// Published when the player closes the settings after changing something. Includes the unchanged settings, except
// DataOptIn.
struct SettingsModificationAnalyticEvent {
    SettingsUpdatedEvent SettingsParameters;
};

ENUM(DataComplianceStateType, OptedIn, OptedOut, DataDeleteRequested)

struct DataComplianceModifiedAnalyticEvent {
    DataComplianceStateType DataComplianceState = DataComplianceStateType::OptedIn;
};
