#pragma once
#include <map>

#include "core/config/GenericMapping.h"
#include "core/text/LocID.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "hud/FlyOutPool.h"
#include "hud/api/FlyoutTypes.h"
#include "presentation/assets/AssetReference.h"

class Canvas;
class ConfigService;
class FlyOutAmountUI;
class FlyOutUI;

// Icons that fly from where something was collected to their counter or button, and an amount that floats at the start
// point. Points are in screen pixels.
struct Flyout {
    FlyoutTypes Type = FlyoutTypes::Currency;
    std::string AmountText;
    std::string Sprite;
    int IconCount = 0;
    Vec3 Start, End;
    Callback<> OnIconArrived, OnAllArrived;
};

// Shows fly-outs: flying icons and floating texts. The level and the mini-games share one controller, in the root
// scope. Fly-outs that start in the level stay behind the panels that open over it.
class FlyOutController : public Component {
public:
    Task<> StartFlyoutAsync(Flyout flyout);  // The task ends when all icons have arrived.
    int ActiveFlyOutsCount = 0;

    // Shows a floating text without icons. Special types are shown only in the level, and are removed when the game
    // leaves the MainGameplay state. A new special text replaces those that it would overlap, or that have the same
    // `locId`. A text with a `locId` is kept clear of the side buttons.
    void ActivateFlyoutAmount(FlyoutTypes type, Vec3 startPosition, const std::string& message, LocID locId = {});
    static bool IsFlyOutTypeSpecial(FlyoutTypes type) { return type >= FlyoutTypes::CoopRace; }
    void ResetFlyouts();  // Removes the texts shown by ActivateFlyoutAmount.

    // These functions return a pooled element, which the caller has to animate.
    PooledFlyOut<FlyOutAmountUI> GetFlyoutAmountElement(FlyoutTypes type, Vec3 startPosition);
    PooledFlyOut<FlyOutUI> GetFlyoutSpriteElement(Vec3 startPosition, const std::string& sprite, float radius);

    class Canvas* Canvas() const { return canvas.get(); }
    // Returns false if a panel covers the level. Callers should then not start fly-outs in the level.
    bool IsLevelSeen() const;
    // Sets the parent object for fly-outs that start in the level.
    void ShowInLevel(SceneObject& layer) { _levelLayer = &layer; }

protected:
    void Awake() override;

    Ref<SceneObject> coinParent, amountParent;
    AssetReference flyOutTemplate;
    std::vector<GenericMapping<FlyoutTypes, AssetReference>> allFlyoutTemplates;
    Ref<class Canvas> canvas;

private:
    Task<> FlyIcon(Flyout flyout, int index);
    struct ShownAmount {
        Vec3 Place;
        LocID Word;
        Task<> Display;
    };
    Task<> ShowAmount(FlyoutTypes type, Vec3 startPosition, std::string message, LocID locId);
    void PutInItsLayer(SceneObject& flying, SceneObject& frontLayer) const;
    Vec3 GetRandomRadius(Vec3 startPosition, float radius) const;
    template <class T>
    void Spawn(FlyOutPool<T>& pool, const AssetReference& prefab, SceneObject& parent, int count);

    FlyOutPool<FlyOutUI> _sprites;
    std::map<std::string, FlyOutPool<FlyOutAmountUI>> _amounts;  // pools, by prefab address
    std::vector<ShownAmount> _shownAmounts, _shownSpecialAmounts;
    Ref<SceneObject> _levelLayer;
    bool _isInLevel = false;
    Inject<ConfigService> _configService;
};
