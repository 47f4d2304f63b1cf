#pragma once
#include "engine/data/content.h"

// Web pages that the game opens in the browser.
struct PageSettings : AssetObject {
    static constexpr const char* Address = "settings/account/Pages";

    std::string Store, Privacy;
    std::string Subscriptions, ApplicationId;
    std::string SupportForm;  // URL of the support form, with the form's id in its query string
    // IDs of the fields in the support form.
    std::string VersionField, DeviceField, ErrorLogField, PlayerIdField, RequestKindField;
};
