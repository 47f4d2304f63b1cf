#include "support/price_wall.h"

#include "engine/canvas/button.h"
#include "engine/canvas/canvas.h"
#include "hud/api/HudPanelIds.h"

Player PriceWall::in(Player player) {
    player.content["PriceWall.json"] = R"({"components": {"Canvas": {}}, "children": [{"name": "Price", "components": {
        "Rectangle": {"margin": -4000}, "Image": {"color": "#00000000"}, "Button": {}, "PaidButton": {}}}]})";
    return player;
}

PriceWall::PriceWall(const Driver& game) {
    SceneObject& hud = game.find(TollmarkPanelIds::HUD);
    SceneObject& wall = spawn("PriceWall", game.service<Scope>(), hud.parent()->parent());
    wall.get<Canvas>()->setOrder(hud.get<Canvas>()->order());
    Price = wall.child("Price");
    on(Price->get<Button>()->onClick, [this] { ++Sold; });
}
