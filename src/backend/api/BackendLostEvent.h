#pragma once

// Published when the login has expired during play and could not be renewed. Until the next successful login, the game
// behaves as if it had been started offline.
struct BackendLostEvent {};
