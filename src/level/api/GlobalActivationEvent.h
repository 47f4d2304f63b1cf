#pragma once

// The level simulator activates all that is ready.
struct GlobalActivationEvent {};
