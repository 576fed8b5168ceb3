using Protocol.Rooms;
using QZ_MiniTasks;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>The tab beside the chat in which players are kicked: by the host of a lobby, or by a vote in a match.</summary>
public sealed class KickScreen : Component
{
    [Field] Button mChatTab = null!;
    [Field] Button mKickTab = null!;
    [Field] Label mCaution = null!;
    [Field] Node mContainer = null!;
    [Field] ScrollView mScrollView = null!;
    [Field] Template mRow = null!;
    [Field] Button mVote = null!;
    [Field] Label mRemaining = null!;
    [Field] Label mTitle = null!;
    [Field] KickPopupScript mRunningVote = null!;

    readonly Dictionary<string, KickPrefabScript> mRows = [];
    IPlayer? mSelected;

    /// <summary>
    /// True once the host of a lobby has used the last kick. Until <see cref="ResetValues"/>, the host can then kick nobody, even if new kicks are granted.
    /// </summary>
    bool mIsVoteDone;

    static GameManager Game => GameManager.GetInstance();
    static ProfileManager Prefs => Game.ProfileManager;
    static bool IsInLobby => QZ_UtilityClass.IsLobbyScene(Scenes.Active);

    /// <summary>All players except spectators, who can't be kicked and don't count as voters.</summary>
    static List<IPlayer> Players => (Game.GameData.GetAllGamePlayersInclGameEnd() ?? []).FindAll(player => !player.IsSpectator);

    /// <summary>True if everybody sees who the devils are.</summary>
    static bool AreRolesOpen => MatchTraits.Current.AreRolesOpen;
    static int Devils => Players.Count(player => player.IsDevil);

    /// <summary>Number of players who count for a vote. If everybody sees who the devils are and there are several, each devil counts twice.</summary>
    static int Voters
    {
        get
        {
            if (!AreRolesOpen) return Players.Count(player => player.IsAlive);
            int extraVotes = Devils > 1 ? Devils : 0;
            return Players.Count + extraVotes;
        }
    }

    static int MinVoters => MatchRules.Of<LobbyRules>().KickVotes.Fewest;

    /// <summary>False for eliminated players, who can't start a vote or take part in one.</summary>
    static bool HasVoice => IsInLobby || Game.GameData.GetCurrentGamePlayer() is { IsAlive: true };

    bool MayChoose => !mIsVoteDone && Prefs.iKickRemainingCount > 0;
    bool MayVote => MayChoose && !Prefs.isKickRunningOn && (IsInLobby || Voters >= MinVoters);

    protected override void OnCreated()
    {
        mKickTab.Tapped += OnKickUIShowTap;
        mChatTab.Tapped += OnKickUIHideTap;
        mVote.Tapped += OnKickVoteButton;
    }

    protected override void OnEnabled()
    {
        Game.RaiseEvent += ListenToEvents;
        EventManager.AddEventListener<ActorAddedEventArgs>(OnActorAdded);
        EventManager.AddEventListener<ActorRemovedEventArgs>(OnActorRemoved);
        mCaution.Text = IsInLobby ? ScriptLocalization.Get("KICK_CAUTION_HOST") : KICK_CAUTION;
        mVote.Text = KICK;
        UpdateUI();
        HideContainer();
        OpenRunningVote();
    }

    protected override void OnDisabled()
    {
        Game.RaiseEvent -= ListenToEvents;
        EventManager.RemoveEventListener<ActorAddedEventArgs>(OnActorAdded);
        EventManager.RemoveEventListener<ActorRemovedEventArgs>(OnActorRemoved);
        HideContainer();
    }

    /// <summary>Empties the list, since the next room has other players.</summary>
    public void ResetValues()
    {
        mIsVoteDone = false;
        HideContainer();
        foreach (var row in mRows.Values) row.Node.Destroy();
        mRows.Clear();
    }

    public void UpdateUI()
    {
        bool isOffered = !IsInLobby || (Game.LeadsFriends() && Players.Count > 1);
        ShowOrHideHideKickButton(isOffered);
        mKickTab.Interactable = true;
        SetKickRemainingText();
        mVote.Interactable = MayVote && mSelected != null;
        bool isUsable = isOffered && !Prefs.isGameMatchStartingEvent && HasVoice;
        if (isUsable) return;
        HideContainer();
        DisableKickUIButton();
    }

    /// <summary>Shows both tabs, or the title of the chat in their place.</summary>
    public void ShowOrHideHideKickButton(bool value)
    {
        mKickTab.Node.Active = mChatTab.Node.Active = value;
        mTitle.Node.Active = !value;
    }

    /// <summary>Lists the players who can be kicked, and returns their number.</summary>
    public int CheckAndAddPlayerList()
    {
        ClearList();
        var candidates = Players.FindAll(player => !player.IsMe && CanBeKicked(player));
        foreach (var player in candidates)
        {
            if (!mRows.TryGetValue(player.Id, out var row))
            {
                row = mRow.Make(mScrollView.Content).Get<KickPrefabScript>()!;
                mRows[player.Id] = row;
            }
            row.Node.Active = true;
            row.SetPlayerName(player, PlayerNameOnTap);
        }
        mScrollView.Place = new(0, 1); // the top
        return candidates.Count;
    }

    /// <summary>
    /// Whether the player can be kicked. In a lobby everybody can. In a match only living players can, except for a single devil whose role everybody sees.
    /// </summary>
    static bool CanBeKicked(IPlayer player)
    {
        if (IsInLobby) return true;
        bool isKnownAsOnlyDevil = AreRolesOpen && player.IsDevil && Devils == 1;
        return player.IsAlive && !isKnownAsOnlyDevil;
    }

    public void ShowContainer()
    {
        mContainer.Active = CheckAndAddPlayerList() > 0;
        ShowTab(isKick: mContainer.Active);
        SetKickRemainingText();
    }

    public void HideContainer()
    {
        KickUIOff();
        mContainer.Active = false;
        ClearList();
    }

    public void KickUIOn() => ShowTab(isKick: true);
    public void KickUIOff() => ShowTab(isKick: false);
    public void DisableKickVoteButton() => mVote.Interactable = false;

    public void DisableKickUIButton()
    {
        KickUIOff();
        mKickTab.Interactable = false;
    }

    /// <summary>Shows how many kicks the player has left, or why there can't be a vote now.</summary>
    public void SetKickRemainingText()
    {
        if (Prefs.isKickRunningOn) mRemaining.Text = KICK_VOTE_INITIATED;
        else if (!IsInLobby && Voters < MinVoters) mRemaining.Text = INSUFFICENT_PLAYER;
        else mRemaining.Text = $"{KICK_REMAINING} : {Prefs.iKickRemainingCount}";
    }

    public void OnKickUIShowTap()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        if (Prefs.isKickRunningOn) ShowRunningVote(true);
        else if (!mContainer.Active) ShowContainer();
    }

    public void OnKickUIHideTap()
    {
        HideContainer();
        ShowRunningVote(false);
    }

    public void PlayerNameOnTap(IPlayer player)
    {
        if (!MayChoose) return;
        mSelected = player;
        foreach (var row in mRows.Values) row.UnSelect();
        mRows[player.Id].Select();
        mVote.Interactable = MayVote;
    }

    public void OnKickVoteButton()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        if (!MayVote || mSelected is not { } target) return;
        // In a match, the kick is counted when the server has started the vote.
        if (IsInLobby) Prefs.iKickRemainingCount--;
        Game.SFS.VoteToKickPlayer(target.Id);
        // The player no longer invites somebody whom they wanted to kick.
        LastParty.RemoveFriend(target.Id);
        mIsVoteDone = Prefs.iKickRemainingCount < 1;
        if (mIsVoteDone) HideContainer();
        else ShowContainer();
    }

    public void ListenToEvents(string eventName, CoreEvent? gameEvent)
    {
        // The player may have been eliminated in the meantime.
        if (mKickTab.Interactable && !HasVoice) UpdateUI();
        switch (gameEvent)
        {
            case PlayerLeftEvent or PlayerJoinedEvent:
                Refresh();
                break;
            case VoteKickStartedEvent:
                HideContainer();
                OpenRunningVote();
                break;
            case VoteKickEndedEvent:
                UpdateUI();
                Schedule(BackToChat, KickPopupScript.ResultTime);
                break;
        }
    }

    /// <summary>Opens the running vote for a player who hasn't answered yet. Others go on chatting.</summary>
    void OpenRunningVote()
    {
        if (HasVoice && mRunningVote.AwaitsMe) ShowRunningVote(true);
    }

    void BackToChat()
    {
        if (!mContainer.Active && !mRunningVote.IsKickActiveUIShown()) KickUIOff();
    }

    void ShowRunningVote(bool value)
    {
        if (value) KickUIOn();
        else KickUIOff();
        mRunningVote.ShowOrHideKickActivelyRunningState(value);
    }

    void ShowTab(bool isKick)
    {
        mKickTab.Style = isKick ? "secondary" : "menu";
        mChatTab.Style = isKick ? "menu" : "secondary";
    }

    void ClearList()
    {
        mSelected = null;
        DisableKickVoteButton();
        foreach (var row in mRows.Values)
        {
            row.UnSelect();
            row.Node.Active = false;
        }
    }

    void OnActorAdded(ActorAddedEventArgs e)
    {
        if (e.ActorAdded.Type == Types.PLAYER) Refresh();
    }

    void OnActorRemoved(ActorRemovedEventArgs e)
    {
        if (e.ActorRemoved.Type == Types.PLAYER) Refresh();
    }

    void Refresh()
    {
        UpdateUI();
        if (mContainer.Active) ShowContainer();
    }
}
