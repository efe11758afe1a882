#pragma once
#include "engine/core/Fields.h"

// The languages of the game. Their names in lower case are the codes in file names and keys.
enum class Language { EN, DA, RU, DE, IT, FR, PT, ES };
ENUM_NAMES(Language, EN, DA, RU, DE, IT, FR, PT, ES)

enum class DistanceUnit { Miles, KM };
