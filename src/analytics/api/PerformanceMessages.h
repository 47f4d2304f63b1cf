#pragma once

// Between these two messages, analytics events are sent without the device's state, such as frame rates and memory.
// While the game loads, frame rates say nothing about how smoothly it runs.
struct PausePerformanceTrackingEvent {};
struct ResumePerformanceTrackingEvent {};
