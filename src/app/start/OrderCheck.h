#pragma once
#include "engine/base/scope.h"
#include "outside/OrderCheck.h"

// Reads the operators' orders as the game will read them later. A name that resembles a known one is a mistake; one
// that resembles none may be meant for another version, and only gets a warning.
class OrderCheck : public Living, public IOrderCheck {
public:
    OrderCheck();
    void Check(const Json& orders, FieldReader& mistakes) const override;

private:
    void CheckGift(const Json& gift, FieldReader& mistakes) const;
    Inject<Scope> _scope;
};
