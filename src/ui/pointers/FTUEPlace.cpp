#include "ui/pointers/FTUEPlace.h"

#include "engine/canvas/rectangle.h"

FTUEPlace::FTUEPlace(Vec2 point) : _getter([point] { return point; }) {}

FTUEPlace::FTUEPlace(const Rectangle& element)
    : _getter([element = Ref<const Rectangle>(&element)] {
          return element ? std::optional(element->toScreen(element->rect().center())) : std::nullopt;
      }) {}
