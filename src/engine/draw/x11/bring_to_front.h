#pragma once

struct SDL_Window;

// Brings a window to the front, also when it is minimised. It keeps its size, which SDL_RestoreWindow would take from a
// maximised window. Some desktops refuse SDL_RaiseWindow when the player has used another program since.
void bringToFront(SDL_Window* window);
