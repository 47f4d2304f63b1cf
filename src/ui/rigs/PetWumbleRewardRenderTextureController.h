#pragma once
#include "engine/scene/scene.h"

class PetWumbleRenderGroup;

// A rig that somebody uses. It goes back to its pool, empty, when this ends or gets another value.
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
    // From a template of its own, with a pedestal for example. Empty, and a line in the log, where that is no rig.
    BorrowedRig CreateCustomWumbleRender(const std::string& address);

protected:
    std::string normalRenderGroup;
};
