#pragma once

// Between Pause and Resume, analytics events are sent without the default parameters, such as frame rate and memory.
// That is the case while a level loads, and during mini-games.
struct PausePerformanceTrackingEvent {};
struct ResumePerformanceTrackingEvent {};
