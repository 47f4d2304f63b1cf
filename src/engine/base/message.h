#pragma once
#include <optional>

#include "engine/base/callback.h"
#include "engine/base/game.h"

// Messages: any plain struct can be published and reaches everybody who subscribed to its type (Living::on), at
// once and in the order of subscription. Whoever handles one may subscribe, unsubscribe and publish.

template <class Message>
inline PerGame<Event<const Message&>> channel;

template <class Message>
void publish(const Message& message) {
    channel<Message>.get()(message);
}

// Hears one type of message while it exists, for code that has no living object of its own.
template <class Message, class F>
class Listening {
public:
    explicit Listening(F& hear) : _listener(Life::always(), [&hear](const Message& message) { hear(message); }) {
        channel<Message>->add(_listener);
    }
    ~Listening() { channel<Message>->remove(_listener); }
    Listening(const Listening&) = delete;

private:
    Callback<const Message&> _listener;
};

// Publishes a question. Whoever can answer publishes an Answer while handling it. Returns the answer with the highest
// Priority, and the first of several equal ones; empty when nobody answered.
template <class Answer, class Question>
std::optional<Answer> ask(const Question& question) {
    std::optional<Answer> best;
    auto hear = [&best](const Answer& answer) {
        if (!best || answer.Priority > best->Priority) best = answer;
    };
    Listening<Answer, decltype(hear)> listening(hear);
    publish(question);
    return best;
}

// Like `ask`, but returns all answers, in the order in which they were given.
template <class Answer, class Question>
std::vector<Answer> askAll(const Question& question) {
    std::vector<Answer> answers;
    auto hear = [&answers](const Answer& answer) { answers.push_back(answer); };
    Listening<Answer, decltype(hear)> listening(hear);
    publish(question);
    return answers;
}
