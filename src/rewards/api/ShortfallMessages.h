#pragma once

class Component;

// What the player lacked was bought with gems.
struct MissingResourcesPurchasedEvent {
    const Component* Asker = nullptr;  // who has asked for it, and goes on now; everybody else has been let go
};
