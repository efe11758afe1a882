#pragma once

// The first picture in which something new is drawn takes the graphics chip long. So a race is drawn once
// behind its cover, with what the cars will leave behind.
namespace RaceRehearsal {

void Draw();

}
