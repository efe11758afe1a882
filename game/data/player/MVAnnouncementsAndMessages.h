#pragma once
#include "engine/scene/Component.h"
#include "game/data/GenericReward.h"

// A private message. Times are epoch milliseconds.
struct Message : BaseGameSparksClass {
    std::string name;
    int64_t announcement_date = -1;
    bool is_unseen = false;
    std::string type, type_color, message_text, player_id;
    Ptr<GenericReward> generic_reward;
    std::optional<int64_t> collected_at; // the reward
    std::string choice, choice_id, choice_accept_button, choice_decline_button;
    int choice_taken = -1; // open; 0 is declined, all else accepted

    FIELDS_AFTER(BaseGameSparksClass, name, announcement_date, is_unseen, type, type_color, message_text,
                 player_id, generic_reward, collected_at, choice, choice_id, choice_accept_button,
                 choice_decline_button, choice_taken)
};

// The player's private messages, as far as they are loaded.
class MVAnnouncementsAndMessages : public Component {
public:
    static inline bool gotMessagesFromGameSparks = false;

    std::vector<Ptr<Message>> currentMessages;
    bool areThereMoreMessages = false;

    // For another player or language.
    void ResetAnnouncementsAndMessages();
    // With a reward that waits.
    int GetUncollectedMessages() const;
};
