#pragma once
// The sources of the world's shaders. WorldPainter draws with them; those from `keepPixel` on are for KeptPictures.
extern const char* const sceneSource;
extern const char* const thingVertex;
extern const char* const thingPixel;
extern const char* const groundVertex;
extern const char* const groundPixel;
extern const char* const contactVertex;
extern const char* const contactPixel;
extern const char* const flatVertex;
extern const char* const flatPixel;
extern const char* const outlineVertex;
extern const char* const outlinePixel;
extern const char* const mapVertex;
extern const char* const mapPixel;
extern const char* const pictureVertex;
extern const char* const picturePixel;
extern const char* const joinVertex;
extern const char* const joinPixel;
extern const char* const copySamplePixel;
extern const char* const wholeVertex;
extern const char* const keepPixel;
extern const char* const showVertex;
extern const char* const showPixel;
extern const char* const keepShadowPixel;
extern const char* const showShadowPixel;
