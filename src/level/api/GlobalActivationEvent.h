#pragma once

// Activates all buildings and gates that are ready. Only tests and benchmarks send this.
struct GlobalActivationEvent {};
