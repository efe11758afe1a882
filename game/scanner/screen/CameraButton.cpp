#include "game/scanner/screen/CameraButton.h"

REGISTER_COMPONENT(CameraButton);
