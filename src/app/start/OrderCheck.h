#pragma once
#include "engine/base/scope.h"
#include "outside/OrderCheck.h"

// Checks the operators' orders by reading them as the game will later. An unknown name counts as a mistake if it
// resembles a known one. Most others may be meant for another version, and only get a warning.
class OrderCheck : public Living, public IOrderCheck {
public:
    OrderCheck();
    void Check(const Json& orders, FieldReader& mistakes) const override;

private:
    void CheckGift(const Json& gift, FieldReader& mistakes) const;
    Inject<Scope> _scope;
};
