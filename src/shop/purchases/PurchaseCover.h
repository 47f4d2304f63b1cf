#pragma once

// While it is kept the progress popup covers the game, and a seller's page over it does not count as leaving it.
class [[nodiscard]] PurchaseCover {
public:
    PurchaseCover();
    ~PurchaseCover();
    PurchaseCover(const PurchaseCover&) = delete;

private:
    bool _wasBlocked;
};
