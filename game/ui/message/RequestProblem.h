#pragma once
#include <string>

class BackendAnswer;

// Tells a player why something that was asked of the backend came to nothing. That there is no connection is
// told by its own bar.
namespace RequestProblem {

// A message. The text says what a refusal means; without one it is "Something went wrong". Of a lost answer
// it leaves open what has become of the wish.
void Tell(const BackendAnswer& answer, const std::string& headline, const std::string& refused = "");
// A line that goes by itself, for what the player sees and can do again.
void TellBriefly(const BackendAnswer& answer);
// The sentence alone.
std::string Reason(const BackendAnswer& answer, const std::string& refused = "");

}
