#pragma once
#include "engine/data/fields.h"
#include "ui/api/SettingsMessages.h"

// The settings were closed after a change. The event also holds settings that have not changed.
struct SettingsModificationAnalyticEvent {
    SettingsUpdatedEvent SettingsParameters;
};

ENUM(DataComplianceStateType, OptedIn, OptedOut, DataDeleteRequested)

struct DataComplianceModifiedAnalyticEvent {
    DataComplianceStateType DataComplianceState = DataComplianceStateType::OptedIn;
};
