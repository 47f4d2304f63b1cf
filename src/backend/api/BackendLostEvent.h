#pragma once

// The login has run out during the game, and could not be renewed. Until the backend answers again, everything is as
// after a start that could not reach it.
struct BackendLostEvent {};
