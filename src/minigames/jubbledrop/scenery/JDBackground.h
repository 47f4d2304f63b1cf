#pragma once
#include "engine/base/task.h"
#include "engine/scene/scene.h"

class Animator;
class ModelView;
class ParticleSystem;
class UILocLabelTextMesh;
class WorldView;

// The scenery around the drop board, and the camera. The scenery includes the cart with its worker, cheering Wumbles,
// and the pot of honey that the coins fall into.
class JDBackground : public Component {
public:
    float CartPlaceUnder(Vec2 screenPoint) const;  // the cart's x for this screen point, clamped to its range
    Vec2 ToScreen(Vec3 place) const;
    Vec3 CoinSpawnPosition() const { return CoinSpawnPos->position(); }

    // Call this every frame. The cart leans in the direction of `wayToGo`, which is 0 when it stands still. A standing
    // cart tips forward while `isPouring`.
    void ShowCart(float x, float wayToGo, bool isPouring);
    void ShowRemainingBalls(int count);
    void DropCoin();
    void TriggerCoinClaim(Vec3 position, Vec3 direction);  // plays a splash, directed back to where the coin came from

protected:
    void Awake() override;

    Ref<WorldView> _camera;
    Ref<SceneObject> MineCartParent, MineCartForwardRotation, CoinSpawnPos, MineCartMin, MineCartMax;
    Ref<ModelView> _cartModel;
    Ref<UILocLabelTextMesh> RemainingBallsText;
    Ref<Animator> CartAnimator, CardWumbleAnimator;
    std::vector<Ref<Animator>> BackgroundWumbles;
    Ref<ParticleSystem> CoinSplash;

private:
    void FitCamera();
    Task<> Greet();

    float _shownHalfHeight = 0;
    int _fullLoad = 0;  // the most coins that the cart has held so far
};
