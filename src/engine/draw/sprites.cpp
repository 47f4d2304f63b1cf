#include "engine/draw/sprites.h"

#include <algorithm>
#include <fstream>
#include <sstream>

#include "engine/draw/picture.h"
#include "engine/draw/svg.h"
#include "engine/json.h"
#include "engine/log.h"
