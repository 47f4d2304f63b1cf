#include "tutorial/targets/InterfaceTargets.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "collections/outfits/PetOutfitsService.h"
#include "collections/ui/outfits/PetOutfitOptionButton.h"
#include "core/save/PlayerCurrencies.h"
#include "core/util/Flags.h"
#include "engine/base/log.h"
#include "engine/canvas/button.h"
#include "engine/canvas/rectangle.h"
#include "events/ui/battlepass/BattlePassPopup.h"
#include "level/buildings/IIncomeGeneratorView.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorModel.h"
#include "level/gates/GateController.h"
#include "level/gates/GateFactory.h"
#include "level/gates/GateModel.h"
#include "level/obstacles/MetaObstacleFactory.h"
#include "level/obstacles/MetaObstacleModel.h"
#include "rewards/cards/CardInstance.h"
#include "rewards/ui/chests/ChestTiles.h"
#include "tutorial/targets/LevelChoices.h"
#include "ui/TollmarkUIPanelService.h"
#include "ui/panels/UIPanel.h"

namespace {
// Returns whether the object has this name. If the object is named after its prefab's address, only the part after the
// last slash counts.
bool IsCalled(const SceneObject& object, std::string_view name) {
    return std::string_view(object.name).substr(object.name.rfind('/') + 1) == name;
}

std::string_view FirstNameOf(std::string_view path) { return path.substr(0, path.find('/')); }

// The result of following a path. The path may begin with the name of the object at which the search starts.
struct WalkedPath {
    SceneObject* Reached = nullptr;
    size_t Length = 0;  // how many characters of the path were followed
    bool IsWhole(std::string_view path) const { return Reached && Length >= path.size(); }
};

WalkedPath WalkFrom(SceneObject& from, std::string_view path) {
    WalkedPath walked{&from, IsCalled(from, FirstNameOf(path)) ? FirstNameOf(path).size() + 1 : 0};
    // A panel's parent is named after the panel's ID. The path continues inside the panel.
    if (from.children().size() == 1 && from.children()[0]->get<UIPanel>()) walked.Reached = from.children()[0];
    while (!walked.IsWhole(path)) {
        const std::string_view name = FirstNameOf(path.substr(walked.Length));
        const auto& children = walked.Reached->children();
        const auto child =
            std::ranges::find_if(children, [&](const SceneObject* each) { return IsCalled(*each, name); });
        if (child == children.end()) break;
        walked = {*child, walked.Length + name.size() + 1};
    }
    return walked;
}

// Several objects may have the same name, such as a panel and its side button. Picks the one from which the path can be
// followed furthest.
void WalkFromAllShown(const std::vector<SceneObject*>& objects, std::string_view path, WalkedPath& best) {
    for (SceneObject* object : objects) {
        if (best.IsWhole(path)) return;
        if (!object->active()) continue;
        if (IsCalled(*object, FirstNameOf(path))) {
            if (const WalkedPath walked = WalkFrom(*object, path); walked.Length > best.Length) best = walked;
        }
        WalkFromAllShown(object->children(), path, best);
    }
}
}  // namespace

std::string FTUETarget_SceneObject::GetFriendlyDisplayName() const {
    return FTUETarget::GetFriendlyDisplayName() + " ~ " + (_targetPath.empty() ? "Unassigned" : _targetPath);
}

SceneObject* FTUETarget_SceneObject::Search() {
    if (_targetPath.empty()) return nullptr;
    WalkedPath walked;
    WalkFromAllShown(sceneRoots(), _targetPath, walked);
    if (walked.Reached) return Arrive(*walked.Reached, walked.Length);
    Warn(format("before we even began because no Parent Obj with name \"{}\" could be located in the hierarchy.",
                FirstNameOf(_targetPath)));
    return nullptr;
}

SceneObject* FTUETarget_SceneObject::Walk(SceneObject& from) {
    const WalkedPath walked = WalkFrom(from, _targetPath);
    return Arrive(*walked.Reached, walked.Length);
}

SceneObject* FTUETarget_SceneObject::Arrive(SceneObject& reached, size_t walked) {
    const std::string_view path = _targetPath;
    if (walked >= path.size()) {
        _lastWarning.clear();
        return &reached;
    }
    Warn(
        format("on the path breakdown \"{}\". The required object in this section [\"{}\"] looks to be missing. "
               "Likely the name was changed or the object was removed.",
               walked > 0 ? path.substr(0, walked - 1) : "N/A", FirstNameOf(path.substr(walked))));
    return nullptr;
}

void FTUETarget_SceneObject::Warn(const std::string& stuck) {
    if (std::exchange(_lastWarning, stuck) != stuck)
        logWarning("GetTargetObject is searching for \"{}\". However, got stuck {}", _targetPath, stuck);
}

CardUI* FTUETarget_CardUI::GetTargetComponent() {
    for (CardUI* tile : GetTargetComponents()) {
        const CardInstance* card = tile->Card();
        if (card && card->OwnsCard() && (_cardId.empty() || card->CardID() == _cardId)) return tile;
    }
    return nullptr;
}

namespace {
// A button, or an object that contains buttons.
class FTUETarget_UIButton : public FTUETarget_SceneObject {};

class FTUETarget_FirstLockedOutfitButton : public FTUETarget_Component<PetOutfitOptionButton> {
    PetOutfitOptionButton* GetTargetComponent() override {
        for (PetOutfitOptionButton* tile : GetTargetComponents()) {
            if (tile->Outfit() && !tile->Outfit()->IsUnlocked()) return tile;
        }
        return nullptr;
    }
};

class FTUETarget_LastPurchasableChest : public FTUETarget_Component<PurchasableChestCardUI> {
    PurchasableChestCardUI* GetTargetComponent() override {
        const auto tiles = GetTargetComponents();
        return tiles.empty() ? nullptr : tiles.back();
    }
};

class FTUETarget_FreeChestCardUI : public FTUETarget_Component<FreeChestCardUI> {
    FreeChestCardUI* GetTargetComponent() override {
        const auto tiles = GetTargetComponents();
        return tiles.empty() ? nullptr : tiles.front();
    }
};

ENUM(FactoryRequirementsFlags, None = 0, CannotBeStarterBuilding = 1, MustBeAbleToPurchaseOneUpgrade = 2,
     MustBeAbleToPurchaseUpgradesToMileStone = 4, MustBeReadyToAutomateFactory = 8)
FLAGS(FactoryRequirementsFlags)

// A button above the furthest building in view that matches the fields below. The path starts at the view that floats
// above the building: the activation marker while the building can be activated, otherwise the income display.
class FTUETarget_IncomeGeneratorButton : public FTUETarget_UIButton {
protected:
    SceneObject* Search() override {
        const IncomeGeneratorInstance* building = Choose(true);
        if (!building) return nullptr;
        const IncomeGeneratorModel& model = *building->Model();
        const IToggleableView* view = model.IncomeGeneratorUi();
        if (building->GeneratorState() == IncomeGeneratorStates::Available) view = model.ActivateUi();
        return view && view->RectTransform() ? Walk(view->RectTransform()->object()) : nullptr;
    }
    std::optional<Vec3> PlaceInLevel() override {
        const IncomeGeneratorInstance* building = Choose(true) ? nullptr : Choose(false);
        return building ? std::optional(building->Model()->object().position()) : std::nullopt;
    }

    AcceptedBuildingStates _incomeGeneratorStateToAcceptanceCriteriaDict;
    FactoryRequirementsFlags _factoryRequirements{};
    std::string _specificFactoryToTarget;  // the name of the building's settings; empty: any building

private:
    const IncomeGeneratorInstance* Choose(bool mustBeInView) const {
        const std::vector<IncomeGeneratorInstance*> buildings = BuildingsByRow(*_buildings);
        for (const IncomeGeneratorInstance* building : buildings | std::views::reverse) {
            if (building->Model() && Fits(*building) && (!mustBeInView || IsInViewOfCamera(*building))) return building;
        }
        return nullptr;
    }
    bool Fits(const IncomeGeneratorInstance& building) const {
        using enum FactoryRequirementsFlags;
        const auto needs = [this](FactoryRequirementsFlags flag) { return Contains(_factoryRequirements, flag); };
        const auto canPay = [&](double cost) { return _playerCurrencies->GetCurrency(CurrencyTypes::Gold) >= cost; };
        if (!_specificFactoryToTarget.empty() && building.BuildingDataID() != _specificFactoryToTarget) return false;
        if (needs(CannotBeStarterBuilding) && building.IsStarterBuilding) return false;
        if (!Accepts(_incomeGeneratorStateToAcceptanceCriteriaDict, building)) return false;
        if (needs(MustBeReadyToAutomateFactory) &&
            (building.GeneratorState() == IncomeGeneratorStates::Automated || !building.Cards.CanBeAutomated()))
            return false;
        if (needs(MustBeAbleToPurchaseUpgradesToMileStone))
            return building.IsGeneratingIncome() && canPay(building.Upgrader.GetCostForMilestoneUpgrade());
        if (needs(MustBeAbleToPurchaseOneUpgrade))
            return building.IsGeneratingIncome() && canPay(building.Upgrader.GetCostForUpgrades(1));
        return true;
    }

    InjectFromLevel<IncomeGeneratorFactory> _buildings;
    InjectFromLevel<PlayerCurrencies> _playerCurrencies;
};

class FTUETarget_UpgradeIncomeGeneratorButton : public FTUETarget_IncomeGeneratorButton {};

// The button above a gate that can be opened.
class FTUETarget_GateButton : public FTUETarget_UIButton {
    SceneObject* Search() override {
        const GateInstance* gate = FindGateToOpen(*_gates, *_controller);
        const IActivatableView* view = gate && gate->Model() ? gate->Model()->ActivateUi() : nullptr;
        const Button* button =
            view && view->RectTransform() ? view->RectTransform()->object().getBelow<Button>(false) : nullptr;
        return button ? &button->object() : nullptr;
    }

    InjectFromLevel<GateFactory> _gates;
    InjectFromLevel<GateController> _controller;
};

// The button that is currently shown above the first magic obstacle within reach.
class FTUETarget_MagicObstacleWorldUIButton : public FTUETarget_UIButton {
    SceneObject* Search() override {
        const MetaObstacleModel* model = Model();
        const Rectangle* view =
            model && model->MetaObstacleView() ? model->MetaObstacleView()->RectTransform() : nullptr;
        const SceneObject* part = view ? Walk(view->object()) : nullptr;
        const Button* button = part ? part->getBelow<Button>(false) : nullptr;
        return button ? &button->object() : nullptr;
    }
    std::optional<Vec3> PlaceInLevel() override {
        return Model() ? std::optional(Model()->object().position()) : std::nullopt;
    }
    const MetaObstacleModel* Model() const {
        const MetaObstacleInstance* obstacle = _magicObstacles->GetAccessibleObstacleVector();
        return obstacle ? obstacle->Model.get() : nullptr;
    }

    InjectFromLevel<MetaObstacleFactory> _magicObstacles;
};

// A button in the battle pass popup. The path starts at the row of the first tier.
class FTUETarget_BattlePassFreeTierUIButton : public FTUETarget_UIButton {
    SceneObject* Search() override {
        const auto* pass = _panelService->GetPanel<BattlePassPopup>();
        SceneObject* row = pass ? pass->FreeTierFTUEObject() : nullptr;
        return row ? Walk(*row) : nullptr;
    }

    InjectFromLevel<TollmarkUIPanelService> _panelService;
};
}  // namespace

CONTENT(FTUETarget_SceneObject, _targetPath)
CONTENT(FTUETarget_UIButton, _targetPath)
CONTENT(FTUETarget_CardUI, _targetPath, _cardId)
CONTENT(FTUETarget_FirstLockedOutfitButton, _targetPath)
CONTENT(FTUETarget_LastPurchasableChest, _targetPath)
CONTENT(FTUETarget_FreeChestCardUI, _targetPath)
CONTENT(FTUETarget_IncomeGeneratorButton, _targetPath, _incomeGeneratorStateToAcceptanceCriteriaDict,
        _factoryRequirements, _specificFactoryToTarget)
CONTENT(FTUETarget_UpgradeIncomeGeneratorButton, BASE(FTUETarget_IncomeGeneratorButton))
CONTENT(FTUETarget_GateButton)
CONTENT(FTUETarget_MagicObstacleWorldUIButton, _targetPath)
CONTENT(FTUETarget_BattlePassFreeTierUIButton, _targetPath)
