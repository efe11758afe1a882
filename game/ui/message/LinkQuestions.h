#pragma once

enum class ExternalAuthentication;
enum class MessageIcons;

// What the player is asked and told about linking the account to a social network.
namespace LinkQuestions {

// Suggests it. False when there was no reason to ask.
bool AskConnectToFacebook();
void AskFacebook();
void ShowLinkError(ExternalAuthentication system);
MessageIcons GetIcon(ExternalAuthentication system);

}
