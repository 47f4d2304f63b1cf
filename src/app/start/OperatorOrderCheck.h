#pragma once
#include "engine/base/scope.h"
#include "outside/OperatorOrderCheck.h"

// Validates the data that the operators send to players, such as gifts and remote config, by parsing it as the game
// does. An unknown name is an error if it resembles a known one. Most other unknown names only cause a warning, because
// another version may know them.
class OperatorOrderCheck : public LivingObject, public IOperatorOrderCheck {
public:
    OperatorOrderCheck();
    void Check(const Json& orders, FieldReader& mistakes) const override;

private:
    void CheckGift(const Json& gift, FieldReader& mistakes) const;
    Inject<Scope> _scope;
};
