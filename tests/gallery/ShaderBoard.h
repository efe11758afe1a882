#pragma once

class Object;

// Every shader for things in the 3D world, on one shape each.
Object& BuildShaderBoard();
