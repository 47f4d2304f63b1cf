#include "engine/log.h"

int main() {
    logInfo("Tollmark");
}
