#include "engine/physics/bullet/physics_world.h"

#include <algorithm>
#include <utility>

#include "engine/base/one_per_game.h"
#include "engine/physics/bullet/sphere_contact.h"
#include "engine/physics/rigid_body.h"

static constexpr double longestPhysicsFrame = 0.25;  // seconds; in longer frames, physics runs in slow motion
static constexpr float slowestBounce = 1.5f;         // units per second; slower bodies do not bounce

PhysicsWorld& PhysicsWorld::current() { return onePerGame<PhysicsWorld>(); }

// Reduces the contact pools to 1024 entries, because Bullet's default of 4096 takes 4 MB. Further contacts are
// allocated individually.
static btDefaultCollisionConstructionInfo roomForContacts() {
    btDefaultCollisionConstructionInfo room;
    room.m_defaultMaxPersistentManifoldPoolSize = room.m_defaultMaxCollisionAlgorithmPoolSize = 1024;
    return room;
}

PhysicsWorld::PhysicsWorld() : _configuration(roomForContacts()) {
    useSphereContacts(_dispatcher);
    _world.getPairCache()->setOverlapFilterCallback(&_whoMeets);
    _world.getSolverInfo().m_restitutionVelocityThreshold = slowestBounce;
    _world.getSolverInfo().m_numIterations = 20;
    on(Game::current().phase(Phase::Update), &PhysicsWorld::advance);
}

PhysicsWorld::~PhysicsWorld() { end(); }

bool PhysicsWorld::WhoMeets::needBroadphaseCollision(btBroadphaseProxy* first, btBroadphaseProxy* second) const {
    const PhysicsBody& a = PhysicsBody::of(static_cast<btCollisionObject*>(first->m_clientObject));
    const PhysicsBody& b = PhysicsBody::of(static_cast<btCollisionObject*>(second->m_clientObject));
    return a.meets(b) || b.meets(a);
}

void PhysicsWorld::add(PhysicsBody& body) {
    body.followObject();
    body.number = ++_numbered;
    body.hasStepped = false;
    _world.addRigidBody(&body, int(body.collider.layers().bits), -1);
    _bodies.push_back(&body);
    _needingSteps += body.needsSteps();
}

void PhysicsWorld::remove(PhysicsBody& body) {
    for (Joint& joint : _joints) {
        const btTypedConstraint* joined = joint.constraint.get();
        if (joined && (&joined->getRigidBodyA() == &body || &joined->getRigidBodyB() == &body)) part(joint);
    }
    _world.removeRigidBody(&body);
    std::erase(_bodies, &body);
    _needingSteps -= body.needsSteps();
}

void PhysicsWorld::follow(PhysicsBody& body) {
    if (body.followObject() && body.isInWorld()) _world.updateSingleAabb(&body);
}

void PhysicsWorld::add(Hinge& hinge) { _joints.push_back({&hinge, nullptr}); }

void PhysicsWorld::remove(Hinge& hinge) {
    const auto joint = std::ranges::find(_joints, &hinge, &Joint::hinge);
    part(*joint);
    _joints.erase(joint);
}

void PhysicsWorld::join(Joint& joint) {
    const Hinge& hinge = *joint.hinge;
    const auto* own = hinge.object().getAbove<RigidBody>();
    if (!own || !own->body().isInWorld() || (hinge._to && !hinge._to->body().isInWorld())) return;
    PhysicsBody& a = own->body();
    const Vec3 axis = hinge.object().rotation() * hinge._axis;
    const btTransform place(shortestArcQuat({0, 0, 1}, toBullet(normalized(axis))),
                            toBullet(hinge.object().position()));
    const auto in = [&place](const PhysicsBody& body) { return body.getWorldTransform().inverseTimes(place); };
    joint.constraint = hinge._to
                           ? std::make_unique<btHingeConstraint>(a, hinge._to->body(), in(a), in(hinge._to->body()))
                           : std::make_unique<btHingeConstraint>(a, in(a));
    _world.addConstraint(joint.constraint.get(), true);
}

void PhysicsWorld::part(Joint& joint) {
    if (joint.constraint) _world.removeConstraint(joint.constraint.get());
    joint.constraint.reset();
}

// Takes a step as soon as half of its time has passed. This way, frames that last about as long as a step get one step
// each, instead of alternating between none and two.
void PhysicsWorld::advance() {
    if (!_needingSteps) return;
    _owedSeconds += std::min(Game::current().frameTime(), longestPhysicsFrame);
    while (_owedSeconds > physicsStepSeconds / 2) {
        _owedSeconds -= physicsStepSeconds;
        step();
    }
}

void PhysicsWorld::step() {
    beforeStep();
    for (PhysicsBody* body : _bodies) {
        body->followObject();
        // Bullet derives the velocity of a kinematic body from its movement since the previous step. A new body was
        // only placed, not moved, so it has no velocity yet.
        if (!std::exchange(body->hasStepped, true)) body->setInterpolationWorldTransform(body->getWorldTransform());
        body->beforeStep = body->getCenterOfMassPosition();
    }
    for (Joint& joint : _joints) {
        if (!joint.constraint) join(joint);
    }
    _world.stepSimulation(physicsStepSeconds, 0);
    for (PhysicsBody* body : _bodies) {
        if (!body->rigid) continue;
        keepOutOfWalls(*body);
        body->moveObject();
    }
    _contacts.report(_dispatcher);
}

// Prevents tunnelling. A body whose centre has entered a wall could be pushed out on the far side, so the centre is
// moved back to just in front of the wall. The body keeps its velocity, and the contact in the next step stops it or
// makes it bounce.
void PhysicsWorld::keepOutOfWalls(PhysicsBody& body) {
    struct NearestWall final : btCollisionWorld::ClosestRayResultCallback {
        const PhysicsBody& mover;
        explicit NearestWall(const PhysicsBody& mover)
            : ClosestRayResultCallback(mover.beforeStep, mover.getCenterOfMassPosition()), mover(mover) {}
        bool needsCollision(btBroadphaseProxy* proxy) const override {
            const PhysicsBody& other = PhysicsBody::of(static_cast<btCollisionObject*>(proxy->m_clientObject));
            return !other.rigid && !other.isTrigger() && (mover.meets(other) || other.meets(mover));
        }
    } wall(body);
    if (body.isTrigger() || wall.m_rayFromWorld.distance(wall.m_rayToWorld) < touchingGap) return;
    _world.rayTest(wall.m_rayFromWorld, wall.m_rayToWorld, wall);
    if (!wall.hasHit()) return;
    const btVector3 stop = wall.m_hitPointWorld + wall.m_hitNormalWorld * 2 * touchingGap;
    body.getWorldTransform().setOrigin(body.beforeStep + (stop - body.beforeStep) * body.getLinearFactor());
}
