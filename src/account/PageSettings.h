#pragma once
#include "engine/data/content.h"

// The pages that the game opens in the browser.
struct PageSettings : AssetObject {
    static constexpr const char* Address = "settings/account/Pages";

    std::string Store, Privacy;
    std::string Subscriptions, ApplicationId;
    std::string SupportForm;  // with the form's id in its query
    // The numbers of that form's fields.
    std::string VersionField, DeviceField, ErrorLogField, PlayerIdField, RequestKindField;
};
