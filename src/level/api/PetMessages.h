#pragma once

struct OnWorkerPatEvent {};                  // the pet was petted
struct EvilWumbleDisappearingAudioEvent {};  // its rival is gone
