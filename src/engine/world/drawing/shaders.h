#pragma once
// The sources of the world's shaders. WorldPainter draws with them; those from `storeImpostorPixel` on are for
// ImpostorCache.
extern const char* const sceneSource;
extern const char* const thingVertex;
extern const char* const thingPixel;
extern const char* const groundVertex;
extern const char* const groundPixel;
extern const char* const contactShadowVertex;
extern const char* const contactShadowPixel;
extern const char* const flatShadowVertex;
extern const char* const flatShadowPixel;
extern const char* const outlineVertex;
extern const char* const outlinePixel;
extern const char* const shadowMapVertex;
extern const char* const shadowMapPixel;
extern const char* const pictureVertex;
extern const char* const picturePixel;
extern const char* const resolveVertex;
extern const char* const resolvePixel;
extern const char* const copySamplePixel;
extern const char* const fullscreenVertex;
extern const char* const storeImpostorPixel;
extern const char* const drawImpostorVertex;
extern const char* const drawImpostorPixel;
extern const char* const storeImpostorShadowPixel;
extern const char* const drawImpostorShadowPixel;
