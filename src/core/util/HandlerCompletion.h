#pragma once
#include <memory>

// Lets the publisher of a message wait for handlers that need time. Such a handler is a coroutine and takes the message
// by value. Done() is false as long as any handler holds its copy of the message.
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
