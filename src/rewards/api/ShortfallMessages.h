#pragma once

class Component;

// The player has bought missing resources with gems.
struct MissingResourcesPurchasedEvent {
    const Component* Asker = nullptr;  // the component that asked for the purchase, and that goes on now
};
