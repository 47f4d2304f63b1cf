#pragma once

// Lets whoever publishes a message wait for those who need time for it. A coroutine that takes the message by value
// holds a copy until it ends, however it ends.
//
//     AbilityVisualisationStateUpdatedEvent event{.State = VisualisationState::Starting};
//     publish(event);
//     co_await until([&] { return event.Handlers.Done(); });
class BusyHandlers {
public:
    BusyHandlers() : _copies(new int(1)) {}
    BusyHandlers(const BusyHandlers& other) : _copies(other._copies) { ++*_copies; }
    BusyHandlers& operator=(const BusyHandlers&) = delete;
    ~BusyHandlers() {
        if (!--*_copies) delete _copies;
    }
    bool Done() const { return *_copies == 1; }

private:
    int* _copies;
};
