#pragma once
#include "engine/physics/bullet/contacts.h"
#include "engine/physics/bullet/physics_body.h"

class Hinge;

// Runs the physics simulation of a game in fixed steps, with all enabled colliders and hinges. Bodies are synchronised
// with their objects before each step and each query.
class PhysicsWorld : public LivingObject {
public:
    PhysicsWorld();
    ~PhysicsWorld() override;
    static PhysicsWorld& current();

    void add(PhysicsBody& body);
    void remove(PhysicsBody& body);
    void add(Hinge& hinge);
    void remove(Hinge& hinge);
    void follow(PhysicsBody& body);
    const std::vector<PhysicsBody*>& bodies() const { return _bodies; }

    // Limits one of Bullet's queries to these layers, and returns the world to run it on.
    template <class Question>
    const btCollisionWorld& ask(Question& question, LayerMask layers) {
        question.m_collisionFilterGroup = -1;
        question.m_collisionFilterMask = int(layers.bits);
        for (PhysicsBody* body : _bodies) follow(*body);
        return _world;
    }

    Event<> beforeStep;

private:
    struct WhoMeets final : btOverlapFilterCallback {
        bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override;
    };
    struct Joint {
        Hinge* hinge;
        std::unique_ptr<btTypedConstraint> constraint;  // null while a body that it joins is not in the world
    };

    void advance();
    void step();
    void keepOutOfWalls(PhysicsBody& body);
    void join(Joint& joint);
    void part(Joint& joint);

    btDefaultCollisionConfiguration _configuration;
    btCollisionDispatcher _dispatcher{&_configuration};
    WhoMeets _whoMeets;
    btDbvtBroadphase _broadphase;
    btSequentialImpulseConstraintSolver _solver;
    btDiscreteDynamicsWorld _world{&_dispatcher, &_broadphase, &_solver, &_configuration};
    std::vector<PhysicsBody*> _bodies;
    std::vector<Joint> _joints;
    Contacts _contacts;
    unsigned _numbered = 0;
    int _needingSteps = 0;
    double _owedSeconds = 0;
};
