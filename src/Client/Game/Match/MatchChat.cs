using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Client;

/// <summary>The chat of a match and the button that opens it. In some modes the living can write only at the meeting table.</summary>
public sealed class MatchChat : Component
{
    [Field] Button mChatBtn = null!;
    [Field] Node mNewMessageNotif = null!;

    /// <summary>True at the meeting table. There, the button only opens the chat: the match's other chat button handles new messages.</summary>
    [Field] bool mIsAtTable;

    readonly HashSet<string> mVoters = [];
    ChatScreen? chatScreen;

    /// <summary>Seconds until the vote at the table ends; null while there is none.</summary>
    public int? SecondsToVote { get; set; }

    static GameManager Game => GameManager.GetInstance();

    protected override void OnEnabled()
    {
        mChatBtn.Tapped += ChatButtonOnTap;
        Game.RaiseEvent += OnGameEvent;
        mNewMessageNotif.Active = false;
        // The chat is cleared only the first time: its button is hidden and shown again with the rest of the HUD.
        SetUpChatScreen(show: false, clear: !mIsAtTable && !chatScreen.IsAlive());
    }

    protected override void OnDisabled()
    {
        mChatBtn.Tapped -= ChatButtonOnTap;
        Game.RaiseEvent -= OnGameEvent;
    }

    protected override void OnDestroyed()
    {
        if (chatScreen.IsAlive()) chatScreen.AppearingNewMsg -= AppearingNewMessages;
    }

    protected override void OnFrame()
    {
        ShowInGameChatButton();
        if (mIsAtTable && chatScreen.IsAlive() && chatScreen.Node.IsActive) chatScreen.UpdateVoteTimerText(TimeToVote());
    }

    void ShowInGameChatButton() => mChatBtn.Node.Active = CanWrite();

    bool CanWrite()
    {
        // In actor-component rooms, everybody but spectators can write.
        if (Game.GameData.GetMyPlayer() is not { } me) return Game.GameData.State.MyPlayer() is { } myActor && !myActor.IsSpectator();
        if (me.IsSpectator) return false;
        return mIsAtTable || me.IsDead || MatchTraits.Current.CanLivingWrite;
    }

    string TimeToVote() => SecondsToVote is { } seconds ? ScriptLocalization.Format("VOTING_ENDS_IN", seconds) : "";

    /// <summary>Opens the chat, visibly or hidden. A hidden chat collects the messages until the player opens it.</summary>
    void SetUpChatScreen(bool show, bool clear) => ChatScreen.Push(show, clear, chat =>
    {
        if (!this.IsAlive() || chat == chatScreen) return;
        chatScreen = chat;
        chat.AppearingNewMsg += AppearingNewMessages;
        if (!mIsAtTable) chat.Redraw(anew: true);
    });

    void ChatButtonOnTap()
    {
        QZPopUpManager.Instance?.HideEmoteWheel();
        // The open chat shows a running kick vote beside it, so the banner isn't needed.
        KickAlertScript.Instance?.Hide();
        SetUpChatScreen(show: true, clear: false);
    }

    void AppearingNewMessages(bool isNewMessageThere)
    {
        if (mNewMessageNotif.IsAlive()) mNewMessageNotif.Active = isNewMessageThere;
    }

    void OnGameEvent(string name, CoreEvent? gameEvent)
    {
        if (mIsAtTable || !chatScreen.IsAlive()) return;
        switch (gameEvent)
        {
            case NewChatEvent { PlayerChat: { } chat }:
                chatScreen.AddChatMsg(chat.PlayerId, chat.Message, isVoted: mVoters.Contains(chat.PlayerId), chat.At, playSoundAndNotification: true);
                break;
            case FullStateRefreshEvent: chatScreen.Redraw(); break;
            // If VotesInPlay is false, a kick vote is shown only beside the open chat. So the chat button marks it like a new message.
            case VoteKickStartedEvent when !MatchTraits.Current.VotesInPlay && !chatScreen.Node.IsActive: chatScreen.AppearingNewMsg?.Invoke(true); break;
            case PlayerVotedEvent vote:
                mVoters.Add(vote.Id);
                chatScreen.AddVoteMsg(vote.Id);
                break;
            case PlayerReportedBodyEvent report: chatScreen.AddMeetingDivider(report.ReporterId, QZ_UI_Screen_Strings.BODY_REPORTED_DESC); break;
            case PlayerEmergencyCalledEvent call: chatScreen.AddMeetingDivider(call.ById, QZ_UI_Screen_Strings.EMERGENCY_MEETING_CALLER); break;
            case GameStatusUpdatedEvent when Game.GameData.Game is { GameStatus: GameStatus.MEETING_DISCUSSION }: mVoters.Clear(); break;
        }
    }
}
