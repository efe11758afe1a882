#pragma once

// The ways out of the race scene. Each of them forgets what was handed over to it.
namespace RaceExits {

// From the pause menu, or when no track could be loaded.
void Leave();
// From the last result screen.
void Continue();
// The backend did not take the result.
void ResultRefused();
// To the workshop, with the car that was driven.
void GoToUpgrade();
// Back to the car in the garage, from where the way leads on to the race that was left for it.
void EndTestDrive();

}
