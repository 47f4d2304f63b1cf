#pragma once
#include "engine/math/curve.h"

// A range from which a random number is picked for each use. In JSON, [0.2, 0.8] is a range, and 0.5 is a fixed number.
struct RandomRange {
    float least = 0, most = 0;
    RandomRange(float value = 0) : least(value), most(value) {}
    RandomRange(float least, float most) : least(least), most(most) {}
};
JSON_CONVERTER(RandomRange)

// Where particles spawn, and in which direction they fly. Circle: outwards in the XY plane. Sphere: outwards in all
// directions. Cone: upwards from a disc, spreading out. Box: upwards from anywhere in a box.
ENUM(ParticleShape, Circle, Sphere, Cone, Box)

struct ParticleBurst {
    float at = 0;  // seconds after the emission begins
    RandomRange count = 10;
    FIELDS(at, count)
};

// The settings of a particle system. Lengths are in world units, or in canvas units if the system is on a canvas. Times
// are in seconds, and angles in degrees.
struct ParticleSettings {
    float delay = 0, duration = 1;  // seconds before the emission begins, and seconds that it lasts
    bool loop = false;
    float rate = 0;  // particles per second
    std::vector<ParticleBurst> bursts;
    int most = 100;  // maximum number of particles alive at the same time
    float timeScale = 1;

    ParticleShape shape = ParticleShape::Cone;
    float radius = 0, angle = 30;  // `angle` is half the cone's opening angle
    Vec3 box;

    RandomRange lifetime = 1, speed = 1, size = 1, rotation, spin;
    float gravity = 0, drag = 0;  // `drag` multiplies the speed by exp(-drag) each second
    Vec3 velocity;                // a constant wind, added to each particle's own velocity
    bool staysBehind = true;      // once emitted, particles do not follow the system

    Curve sizeOverLife = 1;  // a factor for `size`, from spawn (0) to the end of the particle's life (1)
    ColorCurve colorOverLife;
    std::vector<Color> colors;  // each sprite is tinted with one of these at random; may be empty

    std::string sprite;
    bool mirrored = false;  // whether the sprite is flipped horizontally
    bool inFront = false;   // whether the sprite is drawn in front of the world's objects
    // A model to show instead of the sprite. It only works in the world, not on a canvas. Spinning models tumble around
    // a random axis.
    std::string model;
    Json vars = Json::object();

    FIELDS(delay, duration, loop, rate, bursts, most, timeScale, shape, radius, angle, box, lifetime, speed, size,
           rotation, spin, gravity, drag, velocity, staysBehind, sizeOverLife, colorOverLife, colors, sprite, mirrored,
           inFront, model, vars)
};
