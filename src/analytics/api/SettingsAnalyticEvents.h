#pragma once
#include "engine/data/fields.h"
#include "ui/api/SettingsMessages.h"

// The settings were closed after a change. It has all of them.
struct SettingsModificationAnalyticEvent {
    SettingsUpdatedEvent SettingsParameters;
};

ENUM(DataComplianceStateType, OptedIn, OptedOut, DataDeleteRequested)

struct DataComplianceModifiedAnalyticEvent {
    DataComplianceStateType DataComplianceState = DataComplianceStateType::OptedIn;
};
