#include "account/PageSettings.h"

CONTENT(PageSettings, Store, Privacy, Subscriptions, ApplicationId, SupportForm, VersionField, DeviceField,
        ErrorLogField, PlayerIdField, RequestKindField)
