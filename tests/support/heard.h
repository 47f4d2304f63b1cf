#pragma once
#include <vector>

#include "engine/base/living.h"

// Notes the messages of one kind.
template <class Message>
struct Heard : Living {
    Heard() {
        on([this](const Message& message) { all.push_back(message); });
    }
    ~Heard() override { end(); }
    std::vector<Message> all;
};
