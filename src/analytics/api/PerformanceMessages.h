#pragma once

// While the game loads, its frames say nothing about how smoothly it runs.
struct PausePerformanceTrackingEvent {};
struct ResumePerformanceTrackingEvent {};
