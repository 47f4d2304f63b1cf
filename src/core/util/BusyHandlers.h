#pragma once
#include <memory>

// Lets whoever publishes a message wait for those who need time for it. A coroutine that takes the message by value
// holds a copy until it ends, however it ends.
//
//     AbilityVisualisationStateUpdatedEvent event{.State = VisualisationState::Starting};
//     publish(event);
//     co_await until([&] { return event.Handlers.Done(); });
class BusyHandlers {
public:
    bool Done() const { return _sharedByCopies.use_count() == 1; }

private:
    std::shared_ptr<const char> _sharedByCopies = std::make_shared<char>();
};
