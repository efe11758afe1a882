#include "game/data/player/MVAnnouncementsAndMessages.h"
#include <algorithm>

REGISTER_COMPONENT(MVAnnouncementsAndMessages);

void MVAnnouncementsAndMessages::ResetAnnouncementsAndMessages() {
    currentMessages.clear();
    gotMessagesFromGameSparks = false;
}

int MVAnnouncementsAndMessages::GetUncollectedMessages() const {
    return int(std::ranges::count_if(currentMessages, [](const Ptr<Message>& message) {
        return message->generic_reward && !message->collected_at;
    }));
}
