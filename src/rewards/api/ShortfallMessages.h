#pragma once

// What the player lacked was bought with gems.
struct MissingResourcesPurchasedEvent {};
