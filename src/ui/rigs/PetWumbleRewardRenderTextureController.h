#pragma once
#include "engine/scene/scene.h"

class PetWumbleRenderGroup;

// Holds a borrowed rig. The rig goes back to its pool, empty, when this value ends or gets another rig.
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

// Lends the rigs in which panels show characters. Most panels leave that to a CharacterImage.
class PetWumbleRewardRenderTextureController : public Component {
public:
    BorrowedRig CreateStandardWumbleRender() { return CreateCustomWumbleRender(normalRenderGroup); }
    // Lends a rig from another prefab, for example one with a pedestal. If the prefab is no rig, this returns an empty
    // value and writes into the log.
    BorrowedRig CreateCustomWumbleRender(const std::string& address);

protected:
    std::string normalRenderGroup;
};
