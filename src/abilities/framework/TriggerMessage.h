#pragma once
#include <string_view>

#include "abilities/api/AbilityTriggers.h"

// A message that can trigger an ability. Whatever message a processor names as its cause is registered automatically.
struct TriggerMessage {
    using OnContext = Callback<const ITriggerContext&>;

    std::string_view Name;
    std::unique_ptr<Living> (*MakeTrigger)(const OnContext& onContextGenerated);

    static std::vector<TriggerMessage>& Known();
    static bool Add(const TriggerMessage& message) { return Known().push_back(message), true; }
};

template <class TEvent>
class EventAutomaticTrigger : public Living {
public:
    explicit EventAutomaticTrigger(const TriggerMessage::OnContext& onContextGenerated)
        : _onContextGenerated(onContextGenerated) {
        on([this](const TEvent& message) { _onContextGenerated(EventTriggerContext<TEvent>(message)); });
    }
    static std::unique_ptr<Living> Make(const TriggerMessage::OnContext& onContextGenerated) {
        return std::make_unique<EventAutomaticTrigger>(onContextGenerated);
    }

private:
    TriggerMessage::OnContext _onContextGenerated;
};

template <class TEvent>
inline const bool isTriggerMessageKnown =
    TriggerMessage::Add({typeName<TEvent>(), &EventAutomaticTrigger<TEvent>::Make});

// Makes the message known to content from the program's start. It is enough that this function mentions the variable,
// which is initialised then; whether the function ever runs does not matter.
template <class TEvent>
void RegisterTriggerMessage() {
    (void)isTriggerMessageKnown<TEvent>;
}
