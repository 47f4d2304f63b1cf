#include "engine/physics/bullet/sphere_contact.h"

#include <BulletCollision/CollisionDispatch/btCollisionObjectWrapper.h>

#include <algorithm>

#include "engine/physics/bullet/physics_body.h"

namespace {

class SphereContact final : public btCollisionAlgorithm {
public:
    SphereContact(const btCollisionAlgorithmConstructionInfo& info, const PhysicsBody& sphere, const PhysicsBody& other)
        : btCollisionAlgorithm(info), _sphere(sphere), _other(other) {}
    ~SphereContact() override { part(); }

    void processCollision(const btCollisionObjectWrapper*, const btCollisionObjectWrapper*, const btDispatcherInfo&,
                          btManifoldResult*) override {
        const btVector3& center = _sphere.getCenterOfMassPosition();
        const auto [normal, distance] = _other.surfaceNear(center);
        const float radius = _sphere.sphereRadius(), gap = distance - radius;
        if (gap > touchingGap) return part();
        if (!_manifold) touch();
        btManifoldPoint& point = _manifold->getContactPoint(0);
        point.m_positionWorldOnA = center - normal * radius;
        point.m_positionWorldOnB = center - normal * distance;
        point.m_normalWorldOnB = normal;
        point.m_distance1 = gap;
    }

    btScalar calculateTimeOfImpact(btCollisionObject*, btCollisionObject*, const btDispatcherInfo&,
                                   btManifoldResult*) override {
        return 1;
    }
    void getAllContactManifolds(btManifoldArray& all) override {
        if (_manifold) all.push_back(_manifold);
    }

private:
    void touch() {
        const btVector3 zero(0, 0, 0);
        btManifoldPoint point(zero, zero, zero, 0);
        point.m_combinedFriction = std::min(_sphere.getFriction(), _other.getFriction());
        point.m_combinedRestitution = std::min(_sphere.getRestitution(), _other.getRestitution());
        _manifold = m_dispatcher->getNewManifold(&_sphere, &_other);
        _manifold->addManifoldPoint(point);
    }
    void part() {
        if (_manifold) m_dispatcher->releaseManifold(_manifold);
        _manifold = nullptr;
    }

    const PhysicsBody &_sphere, &_other;
    btPersistentManifold* _manifold = nullptr;
};

struct SphereContactMaker final : btCollisionAlgorithmCreateFunc {
    btCollisionAlgorithm* CreateCollisionAlgorithm(btCollisionAlgorithmConstructionInfo& info,
                                                   const btCollisionObjectWrapper* a,
                                                   const btCollisionObjectWrapper* b) override {
        if (a->getCollisionShape()->getShapeType() != SPHERE_SHAPE_PROXYTYPE) std::swap(a, b);
        return new (info.m_dispatcher1->allocateCollisionAlgorithm(sizeof(SphereContact)))
            SphereContact(info, PhysicsBody::of(a->getCollisionObject()), PhysicsBody::of(b->getCollisionObject()));
    }
};

}  // namespace

void useSphereContacts(btCollisionDispatcher& dispatcher) {
    static SphereContactMaker maker;
    for (int other : {SPHERE_SHAPE_PROXYTYPE, BOX_SHAPE_PROXYTYPE, CAPSULE_SHAPE_PROXYTYPE}) {
        dispatcher.registerCollisionCreateFunc(SPHERE_SHAPE_PROXYTYPE, other, &maker);
        dispatcher.registerCollisionCreateFunc(other, SPHERE_SHAPE_PROXYTYPE, &maker);
    }
}
