#pragma once

enum class ExternalAuthentication;
enum class MessageIcons;

// What the player is asked and told about linking the account to a social network.
namespace LinkQuestions {

// Suggests it. False when there was no reason to ask.
bool AskConnectToFacebook();
void AskFacebook();
// When the backend's answer was lost, nobody knows whether it is linked.
void ShowLinkError(ExternalAuthentication system, bool wasLost = false);
MessageIcons GetIcon(ExternalAuthentication system);

}
