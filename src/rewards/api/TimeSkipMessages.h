#pragma once

// Skipped time is counted on the screen.
struct TimeSkipStartedEvent {};
struct TimeSkipTickEvent {};
