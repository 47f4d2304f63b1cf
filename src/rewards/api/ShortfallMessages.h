#pragma once

class Component;

// Sent when the player has bought with gems what he lacked.
struct MissingResourcesPurchasedEvent {
    const Component* Asker = nullptr;  // the component that asked for the purchase, and that goes on now
};
