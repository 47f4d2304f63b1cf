#pragma once
#include "engine/data/content.h"

// The pages that the game opens in the browser.
struct PageSettings : AssetObject {
    static constexpr const char* Address = "settings/account/Pages";

    std::string Store, Privacy;
    std::string Subscriptions, ApplicationId;
    std::string SupportForm;  // the address of the support's form, with the form's id in its query
    // The numbers of the support form's fields.
    std::string VersionField, DeviceField, ErrorLogField, PlayerIdField, RequestKindField;
};
