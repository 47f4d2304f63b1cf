#pragma once

struct SetDefaultMusicEvent {};
