#pragma once
#include "engine/math/curve.h"

// A number that is drawn anew each time: 0.5, or [0.2, 0.8] for anything between.
struct RandomRange {
    float least = 0, most = 0;
    RandomRange(float value = 0) : least(value), most(value) {}
    RandomRange(float least, float most) : least(least), most(most) {}
};
FIELD_FORM(RandomRange)

// From a point outwards on the picture's plane or in all directions, or upwards from a disc or a box.
ENUM(ParticleShape, Circle, Sphere, Cone, Box)

struct ParticleBurst {
    float at = 0;  // seconds
    RandomRange count = 10;
    FIELDS(at, count)
};

// How a particle system behaves. Lengths are units of the world or of the canvas where it is, times seconds, angles
// degrees.
struct ParticleSettings {
    float delay = 0, duration = 1;  // of the emission
    bool loop = false;
    float rate = 0;  // particles a second
    std::vector<ParticleBurst> bursts;
    int most = 100;  // at the same time
    float timeScale = 1;

    ParticleShape shape = ParticleShape::Cone;
    float radius = 0, angle = 30;  // a cone opens by this angle to all sides
    Vec3 box;

    RandomRange lifetime = 1, speed = 1, size = 1, rotation, spin;
    float gravity = 0, drag = 0;  // drag slows down by this share a second
    Vec3 velocity;                // wind, on top of all else
    bool staysBehind = true;      // once emitted, particles do not follow the system

    Curve sizeOverLife = 1;  // times from 0 to 1
    ColorCurve colorOverLife;
    std::vector<Color> colors;  // one for each particle; those of the sprite when empty

    std::string sprite;
    bool mirrored = false;  // the sprite, left for right
    bool inFront = false;   // in the world, nothing hides the sprite
    std::string model;      // in the world, in place of a sprite; it tumbles around any axis when it spins
    Json vars = Json::object();

    FIELDS(delay, duration, loop, rate, bursts, most, timeScale, shape, radius, angle, box, lifetime, speed, size,
           rotation, spin, gravity, drag, velocity, staysBehind, sizeOverLife, colorOverLife, colors, sprite, mirrored,
           inFront, model, vars)
};
