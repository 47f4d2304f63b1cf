#pragma once
#include "engine/base/scope.h"
#include "outside/OperatorOrderCheck.h"

// Checks what the operators order for players, such as gifts, by reading the orders as the game will later. An unknown
// name counts as a mistake if it resembles a known one. Most other unknown names only get a warning, as they may be
// meant for another version.
class OperatorOrderCheck : public LivingObject, public IOperatorOrderCheck {
public:
    OperatorOrderCheck();
    void Check(const Json& orders, FieldReader& mistakes) const override;

private:
    void CheckGift(const Json& gift, FieldReader& mistakes) const;
    Inject<Scope> _scope;
};
