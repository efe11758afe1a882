#pragma once
#include "engine/core/Ptr.h"
#include "engine/core/WhileAlive.h"
#include "engine/scene/Component.h"
#include <optional>

class MVButton;
class MessageTop;
class Text;
struct IncludedGameFilePolicy;
struct PolicyClass;

// Shows terms and privacy policy, and lets the player accept them. The texts that ship with the game stand in
// for a download where their version is the wanted one, and where nothing can be downloaded before sign-in.
class PoliciesViewer : public Component {
public:
    static inline bool IsShowingTerms = false;

    void PopIn();
    // The versions that the player has accepted, or the present ones.
    void ShowTerms(bool accepted, bool pp, bool tos, bool signedIn);
    void SetBack(bool set);
    void SetAccept(bool set);
    void SetNotShowingTerms() { IsShowingTerms = false; }

    // Runs the callback once the backend knows.
    void AcceptWithCallBack(std::function<void()> callback);
    void Bttn_Accept_Terms();
    void Bttn_Back();

    void OnDisabled() override;

private:
    // One of the two texts, and which version of it is on show.
    struct Shown {
        Ref<Text> label;
        Ptr<PolicyClass> policy;
        std::optional<int> localVersion; // of the text that ships with the game, when that one stands in
        Latest text;
    };

    void Request();
    void OnGetPolicies(bool signedIn, const Ptr<PolicyClass>& tos, const Ptr<PolicyClass>& pp);
    using OnPolicyLoaded = std::function<void(const Ptr<IncludedGameFilePolicy>&)>;
    // Tells none when the file is missing or faulty.
    static void LoadPolicyFromDisk(const char* includedFilename, OnPolicyLoaded onPolicyLoadedFromDisk);
    void ShowPolicy(Shown& shown, const Ptr<PolicyClass>& policy, bool signedIn,
                    const char* includedFilename);
    void OnRetriveTerms(const std::string& text, Text& label);
    void EnableBttn();
    void OnAcceptError();
    Routine WatchIE();

    static inline const PoliciesViewer* shownLast = nullptr;
    bool _hasRetrivedTerms = false; // one of the texts at least, and not a blank one
    bool isAccepted = false, isSignedIn = false;
    Latest request;
    RoutineHandle watch;
    Shown _currentPP, _currentTOS;

    Ref<Object> _back_Obj, _accept_Obj, _content, _termsLoader, _popObj;
    Ref<Text> _pp_Text, _tos_Text;
    Ref<MVButton> _acceptBttn;
    Ref<MessageTop> _messageTop;

    SCENE_FIELDS(_back_Obj, _accept_Obj, _content, _termsLoader, _popObj, _pp_Text, _tos_Text, _acceptBttn,
                 _messageTop)
    SCENE_OPERATIONS(Bttn_Accept_Terms, Bttn_Back)
};
