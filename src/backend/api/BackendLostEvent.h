#pragma once

// The login has run out during the game, and could not be renewed. Until the backend answers again, the game behaves as
// if it had started without a connection.
struct BackendLostEvent {};
