#pragma once

struct SDL_Window;

// Brings a window to the front, even if it is minimised. Unlike SDL_RestoreWindow, this keeps a maximised window
// maximised. SDL_RaiseWindow alone is not enough: some desktops refuse it once the player has used another program.
void bringToFront(SDL_Window* window);
