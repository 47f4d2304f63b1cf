#pragma once
#include <optional>

#include "engine/base/callback.h"
#include "engine/base/game.h"

// Any plain struct can be published as a message. `publish` immediately calls all handlers that have subscribed to the
// message's type with LivingObject::on, in subscription order. A handler may itself subscribe, unsubscribe and publish.

template <class Message>
inline PerGame<Event<const Message&>> channel;

// If a handler throws, the error is logged with the message's name. The other handlers and the sender go on.
template <class Message>
void publish(const Message& message) {
    channel<Message>->each(
        [&](const Callback<const Message&>& handler) { attempt([&] { handler(message); }, typeName<Message>()); });
}

// Like `publish`, but the first exception ends the call and reaches the caller. For messages whose sender cannot go on
// if the handler fails, for example because it then waits for the handler's popup to close.
template <class Message>
void publishOrThrow(const Message& message) {
    channel<Message>->each([&](const Callback<const Message&>& handler) { handler(message); });
}

// A scoped subscription. Calls `hear` with each message of one type while this object exists.
template <class Message, class F>
class MessageListener {
public:
    explicit MessageListener(F& hear) : _listener(Life::always(), [&hear](const Message& message) { hear(message); }) {
        channel<Message>->add(_listener);
    }
    ~MessageListener() { channel<Message>->remove(_listener); }
    MessageListener(const MessageListener&) = delete;

private:
    Callback<const Message&> _listener;
};

// Publishes a question and returns the answer with the highest Priority. On a tie, the first answer wins. Handlers
// answer by publishing an `Answer`. Returns an empty optional if nobody answers.
template <class Answer, class Question>
std::optional<Answer> ask(const Question& question) {
    std::optional<Answer> best;
    auto hear = [&best](const Answer& answer) {
        if (!best || answer.Priority > best->Priority) best = answer;
    };
    MessageListener<Answer, decltype(hear)> listening(hear);
    publish(question);
    return best;
}

// Like `ask`, but returns all answers, in the order in which they were given.
template <class Answer, class Question>
std::vector<Answer> askAll(const Question& question) {
    std::vector<Answer> answers;
    auto hear = [&answers](const Answer& answer) { answers.push_back(answer); };
    MessageListener<Answer, decltype(hear)> listening(hear);
    publish(question);
    return answers;
}
