#pragma once
#include "engine/data/json.h"
#include "support/driver.h"

// An analytics event from the data folder. Objects and lists, which are stored as strings, have been parsed again.
struct Reported {
    std::string name;
    Json parameters;

    const Json& operator[](std::string_view key) const { return parameters[key]; }
    std::string keys() const;  // the parameter names in order, separated by spaces
};

std::vector<Reported> reported(Driver& game, std::string_view onlyName = "");
std::string toldToPartners(const Driver& game);  // returns the log of the analytics partners

// Publishes a message, and returns the analytics events that it causes.
template <class Message>
std::vector<Reported> reportsOf(Driver& game, const Message& message) {
    const size_t before = reported(game).size();
    publish(message);
    const std::vector<Reported> all = reported(game);
    return {all.begin() + long(before), all.end()};
}
