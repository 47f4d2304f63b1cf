#pragma once

// Published when the cloud's game has replaced the local save file. The running game is no longer saved, and the next
// start loads the cloud's game.
struct SaveReplacedEvent {};
