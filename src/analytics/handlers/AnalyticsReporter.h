#pragma once
#include "analytics/Guarded.h"
#include "analytics/TollmarkAnalyticsParser.h"
#include "analytics/TollmarkAnalyticsService.h"
#include "core/config/ActiveCampaign.h"

// Base class for services that turn game messages into analytics events. Handlers must not keep pointers from a
// message, because the objects may be destroyed afterwards.
class AnalyticsReporter : public LivingObject {
protected:
    using enum SharedParameter;

    // Subscribes a handler, which is only called if the player has consented. Exceptions from the handler are logged.
    template <class Reporter, class Message>
    void Report(void (Reporter::*handler)(const Message&)) {
        on([this, handler](const Message& message) {
            if (!_sink->IsAbleToSendAnalytics()) return;
            Guarded(typeName<Message>(), [&] { (static_cast<Reporter*>(this)->*handler)(message); });
        });
    }
    void Send(const char* eventName, std::initializer_list<TollmarkAnalyticsParser::Parameter> parameters) const {
        _parser->Send(eventName, parameters);
    }
    std::string OfCampaign(const std::string& name) const { return _activeCampaign->IsEvent() ? "LTE_" + name : name; }

    Inject<TollmarkAnalyticsService> _sink;
    Inject<TollmarkAnalyticsParser> _parser;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ITimeService> _timeService;
    Inject<class GlobalElementRegister> _elements;
};
