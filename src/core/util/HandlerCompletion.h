#pragma once
#include <memory>

// Lets the publisher of a message wait for asynchronous handlers. These are coroutines that take the message by value.
// Done() returns false while any handler still holds its copy of the message.
//
//     AbilityVisualisationStateUpdatedEvent event{.State = VisualisationState::Starting};
//     publish(event);
//     co_await until([&] { return event.Handlers.Done(); });
class HandlerCompletion {
public:
    bool Done() const { return _sharedByCopies.use_count() == 1; }

private:
    std::shared_ptr<const char> _sharedByCopies = std::make_shared<char>();
};
