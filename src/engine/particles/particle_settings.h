#pragma once
#include "engine/math/curve.h"

// A random number, chosen anew for each use. Files write [0.2, 0.8] for any number between these two, or 0.5 for this
// number alone.
struct RandomRange {
    float least = 0, most = 0;
    RandomRange(float value = 0) : least(value), most(value) {}
    RandomRange(float least, float most) : least(least), most(most) {}
};
JSON_CONVERTER(RandomRange)

// Where particles begin and which way they fly. Circle: outwards on the picture's plane. Sphere: outwards in all
// directions. Cone: upwards from a disc. Box: upwards from anywhere in a box.
ENUM(ParticleShape, Circle, Sphere, Cone, Box)

struct ParticleBurst {
    float at = 0;  // seconds after the emission begins
    RandomRange count = 10;
    FIELDS(at, count)
};

// How a particle system behaves. Lengths are in units of the world, or of the canvas where the system is; times are in
// seconds, and angles in degrees.
struct ParticleSettings {
    float delay = 0, duration = 1;  // seconds before the emission begins, and seconds that it lasts
    bool loop = false;
    float rate = 0;  // particles a second
    std::vector<ParticleBurst> bursts;
    int most = 100;  // the largest number of particles at the same time
    float timeScale = 1;

    ParticleShape shape = ParticleShape::Cone;
    float radius = 0, angle = 30;  // a cone opens by this angle to all sides
    Vec3 box;

    RandomRange lifetime = 1, speed = 1, size = 1, rotation, spin;
    float gravity = 0, drag = 0;  // `drag` multiplies the speed by exp(-drag) each second
    Vec3 velocity;                // a wind that moves all particles, besides their own velocity
    bool staysBehind = true;      // once emitted, particles do not follow the system

    Curve sizeOverLife = 1;  // a factor for `size`; at time 0 a particle's life begins, and at 1 it ends
    ColorCurve colorOverLife;
    std::vector<Color> colors;  // each particle gets one at random; if there are none, the sprite keeps its own

    std::string sprite;
    bool mirrored = false;  // whether the sprite is mirrored, left for right
    bool inFront = false;   // whether the sprite is drawn in front of the things of the world
    // A model that is shown instead of a sprite, only in the world. If it spins, it tumbles around a random axis.
    std::string model;
    Json vars = Json::object();

    FIELDS(delay, duration, loop, rate, bursts, most, timeScale, shape, radius, angle, box, lifetime, speed, size,
           rotation, spin, gravity, drag, velocity, staysBehind, sizeOverLife, colorOverLife, colors, sprite, mirrored,
           inFront, model, vars)
};
