#include "outside/PartnerAnalytics.h"

Json AdRevenueParameters(std::string_view network, std::string_view unit, std::string_view format, double revenue) {
    Json parameters;
    parameters.set("ad_platform", "AppLovin");
    parameters.set("ad_source", network);
    parameters.set("ad_unit_name", unit);
    parameters.set("ad_format", format);
    parameters.set("value", revenue);
    parameters.set("currency", "USD");
    return parameters;
}
