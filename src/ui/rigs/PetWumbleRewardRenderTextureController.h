#pragma once
#include "engine/scene/scene.h"

class PetWumbleRenderGroup;

// Owns a rig borrowed from a pool. The rig is emptied and returned to its pool when this object is destroyed or
// assigned another rig.
class [[nodiscard]] BorrowedRig {
public:
    BorrowedRig() = default;
    BorrowedRig(BorrowedRig&& other) noexcept : _rig(other._rig) { other._rig = nullptr; }
    BorrowedRig& operator=(BorrowedRig other) noexcept {
        std::swap(_rig, other._rig);
        return *this;
    }
    ~BorrowedRig();

    explicit operator bool() const { return bool(_rig); }
    PetWumbleRenderGroup* operator->() const { return _rig.operator->(); }
    PetWumbleRenderGroup* get() const { return _rig.get(); }

private:
    friend class PetWumbleRewardRenderTextureController;
    Ref<PetWumbleRenderGroup> _rig;
};

// Lends out pooled rigs for showing characters in panels. Most panels use a CharacterImage instead.
class PetWumbleRewardRenderTextureController : public Component {
public:
    BorrowedRig CreateStandardWumbleRender() { return CreateCustomWumbleRender(normalRenderGroup); }
    // Lends a rig from another prefab, for example one with a pedestal. If the prefab is not a rig, logs an error and
    // returns an empty value.
    BorrowedRig CreateCustomWumbleRender(const std::string& address);

protected:
    std::string normalRenderGroup;
};
