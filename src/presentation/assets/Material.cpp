#include "presentation/assets/Material.h"

CONTENT(Material, Vars)
