#pragma once

class Component;

// Sent when the player has bought missing resources with gems.
struct MissingResourcesPurchasedEvent {
    const Component* Asker = nullptr;  // the component that requested the purchase, and can now continue
};
