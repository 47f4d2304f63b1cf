#pragma once
#include <string_view>

#include "abilities/api/AbilityTriggers.h"

// A message type that can trigger abilities. The TCause messages of all processors are registered automatically.
struct TriggerMessageType {
    using OnContext = Callback<const ITriggerContext&>;

    std::string_view Name;
    std::unique_ptr<LivingObject> (*MakeTrigger)(const OnContext& onContextGenerated);

    static std::vector<TriggerMessageType>& Known();
    static bool Add(const TriggerMessageType& message) { return Known().push_back(message), true; }
};

template <class TEvent>
class EventAutomaticTrigger : public LivingObject {
public:
    explicit EventAutomaticTrigger(const TriggerMessageType::OnContext& onContextGenerated)
        : _onContextGenerated(onContextGenerated) {
        on([this](const TEvent& message) { _onContextGenerated(EventTriggerContext<TEvent>(message)); });
    }
    static std::unique_ptr<LivingObject> Make(const TriggerMessageType::OnContext& onContextGenerated) {
        return std::make_unique<EventAutomaticTrigger>(onContextGenerated);
    }

private:
    TriggerMessageType::OnContext _onContextGenerated;
};

template <class TEvent>
inline const bool isTriggerMessageKnown =
    TriggerMessageType::Add({typeName<TEvent>(), &EventAutomaticTrigger<TEvent>::Make});

// Makes a message type available to content files. The call itself does not have to run: compiling it is enough,
// because isTriggerMessageKnown is initialised at program start.
template <class TEvent>
void RegisterTriggerMessage() {
    (void)isTriggerMessageKnown<TEvent>;
}
