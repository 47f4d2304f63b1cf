#pragma once
#include "engine/base/task.h"
#include "engine/scene/scene.h"

class Animator;
class ModelView;
class ParticleSystem;
class UILocLabelTextMesh;
class WorldView;

// The scenery around a board, and the camera that shows it. The scenery has the cart with its worker, Wumbles who
// cheer, and a pot in which the coins splash.
class JDBackground : public Component {
public:
    float CartPlaceUnder(Vec2 screenPoint) const;  // the cart's x below this point, within its limits
    Vec2 ToScreen(Vec3 place) const;
    Vec3 CoinSpawnPosition() const { return CoinSpawnPos->position(); }

    // Called in each frame of play. The cart leans in the direction in which it rolls, and tips forward while it pours.
    void ShowCart(float x, float wayToGo, bool isPouring);
    void ShowRemainingBalls(int count);
    void DropCoin();
    void TriggerCoinClaim(Vec3 position, Vec3 direction);  // shows a splash towards where the coin came from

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
    int _fullLoad = 0;  // the most coins that the cart has held
};
