#pragma once

// The login has run out during the game, and nobody renews it. From now on everything is as after a start that could
// not reach the backend, until that answers again.
struct BackendLostEvent {};
