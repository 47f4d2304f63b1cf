#pragma once
#include <memory>

#include "core/save/data/RecordIds.h"
#include "engine/base/scope.h"
#include "level/api/LevelObjectRequests.h"
#include "level/api/PickupMessages.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/pickups/LevelGenericModel.h"
#include "presentation/assets/AddressableFactory.h"

// An object that lies on a cell until the player collects it, with its save record and its model.
template <class Data, class View = LevelGenericModel>
struct PickupInstance {
    using Record = Data;
    using ModelType = View;

    Saved<Data> StateData;
    Ref<View> Model;

    int Id() const { return StateData->Id; }
    GridVector Pos() const { return StateData->Pos; }
    Vec3 WorldPosition() const { return Model ? Model->object().position() : Pos().ToVec3XZ(); }
};

// Owns all pickups of one kind, in the order in which they were added. Marks their cells as occupied, moves them, and
// answers their models' requests for visuals and tap actions. Lookups return null if there is no match.
template <class Instance>
class PickupFactory : public LivingObject, public IGridBaseOccupiedGroup {
public:
    const std::vector<std::unique_ptr<Instance>>& Instances() const { return _instances; }
    Instance* WithId(int id) const {
        return First([id](const Instance& each) { return each.Id() == id; });
    }
    Instance* At(GridVector cell) const {
        return First([cell](const Instance& each) { return each.Pos() == cell; });
    }
    Instance* WithIdAt(int id, GridVector cell) const {
        return First([id, cell](const Instance& each) { return each.Id() == id && each.Pos() == cell; });
    }

    // Markers, such as workers, can be dropped on pickups. So for a marker's `id` (0 or more), this returns false
    // unless `checkAll` is set.
    bool IsPositionOccupied(GridVector pos, int id, bool checkAll) const override {
        return (id < 0 || checkAll) && At(pos);
    }
    int TotalOccupiedBaseSlots() const override { return 0; }

protected:
    PickupFactory() {
        _gridStateInfoProvider->RegisterOccupiedGroup(*this);
        on(&PickupFactory::AnswerTap);
        on(&PickupFactory::AnswerVisuals);
        on([this](const RefreshLevelObjectEvent& refresh) {
            if (Instance* pickup = At(refresh.TargetPos); pickup && pickup->Model) pickup->Model->RefreshVisuals();
        });
        on([this](const GenericSwapTilesEvent& swap) {
            Instance* pickup = At(swap.Source);
            if (!pickup) return;
            pickup->StateData->Pos = swap.Target;
            if (pickup->Model) pickup->Model->GlideTo(swap.Target);
        });
    }

    // Returns the address of the pickup's visual. If there is none, logs an error and returns an empty string.
    virtual std::string VisualOf(const Instance& pickup) const = 0;
    virtual void OnTapped(int id, Vec3 position) = 0;

    Instance& Place(const Saved<typename Instance::Record>& record, const AssetReference& prefab,
                    SceneObject& container, WorldSpaceTouchableTypes touchableType) {
        Instance& pickup = *_instances.emplace_back(std::make_unique<Instance>());
        pickup.StateData = record;
        pickup.Model = dynamic_cast<typename Instance::ModelType*>(AddressableFactory::GetPooledAsset(
            prefab.Address, *_scope, &container, record->Pos + container.position()));
        if (!pickup.Model) return pickup;
        pickup.Model->Init(record->Id, record->Pos, touchableType);
        pickup.Model->RefreshVisuals();
        return pickup;
    }

    // Removes a pickup from the ground, but not from the save.
    void TakeAway(int id) {
        const auto found = std::ranges::find(_instances, id, &Instance::Id);
        if (found == _instances.end()) return;
        AddressableFactory::ReturnPooledAsset((*found)->Model.get());
        _instances.erase(found);
    }

    template <class Test>
    Instance* First(Test test) const {
        for (const auto& pickup : _instances) {
            if (test(*pickup)) return pickup.get();
        }
        return nullptr;
    }

    void PreSpawn(const AssetReference& reference) { AddressableFactory::PreSpawnAsset(reference.Address, *_scope); }

private:
    void AnswerTap(const RequestLevelObjectInteractionEvent& request) {
        if (!WithIdAt(request.Id, request.IdPos)) return;
        const auto tap = [this, id = request.Id, position = request.WorldPosition] { OnTapped(id, position); };
        publish(RequestedLevelObjectInteractionEvent{.Callback = callback(tap)});
    }

    void AnswerVisuals(const RequestLevelObjectVisualsEvent& request) {
        const Instance* pickup = WithIdAt(request.Id, request.IdPos);
        if (!pickup) return;
        const std::string address = VisualOf(*pickup);
        if (!address.empty()) publish(RequestedLevelObjectVisualsEvent{.VisualAddress = address});
    }

    Inject<Scope> _scope;
    Inject<IGridStateInfoProvider> _gridStateInfoProvider;
    std::vector<std::unique_ptr<Instance>> _instances;
};
