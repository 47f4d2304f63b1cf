#pragma once
#include "engine/data/json.h"
#include "support/driver.h"

// An event as it stands in the player's folder. Parameters that were objects or lists are so again.
struct Reported {
    std::string name;
    Json parameters;

    const Json& operator[](std::string_view key) const { return parameters[key]; }
    std::string keys() const;  // in order, with a blank between them
};

std::vector<Reported> reported(Driver& game, std::string_view onlyName = "");
std::string toldToPartners(const Driver& game);  // their file

// The events that come of a message.
template <class Message>
std::vector<Reported> reportsOf(Driver& game, const Message& message) {
    const size_t before = reported(game).size();
    publish(message);
    const std::vector<Reported> all = reported(game);
    return {all.begin() + long(before), all.end()};
}
