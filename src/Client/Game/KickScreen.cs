/*
 * Lets a player pick somebody from a list and ask the server to kick them. UpdateUI decides
 * whether the tabs and the vote button can be used, ShowContainer fills the list, a tap on a row
 * sets mSelected, and OnKickVoteButton sends the request. Events about players and votes lead back
 * to UpdateUI or close the list. The number of kicks left and isKickRunningOn live in
 * ProfileManager, where KickPopupScript changes them as votes start and end.
 */
using Protocol.Rooms;
using QZ_MiniTasks;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>The tab beside the chat from which somebody is sent away: by the host of a lobby, or by a vote in a match.</summary>
public sealed class KickScreen : Component
{
    /// <summary>
    /// Fewest voters, as counted by VotersInMatch, with whom a match can hold a vote. Lobbies have
    /// no such limit.
    /// </summary>
    const int kFewest = 4;

    [Field] Button mChatTab = null!;
    [Field] Button mKickTab = null!;
    [Field] Label mCaution = null!;
    [Field] Node mContainer = null!;
    [Field] Node mListContent = null!;
    [Field] Template mRow = null!;
    [Field] Button mVote = null!;
    [Field] Label mRemaining = null!;
    [Field] Label mTitle = null!;

    /// <summary>
    /// Rows by player id. They are hidden and reused rather than destroyed.
    /// </summary>
    readonly Dictionary<string, KickPrefabScript> mRows = [];
    IPlayer? mSelected;
    /// <summary>
    /// Blocks further requests. In a match it stays set until ResetValues, in a lobby only once no
    /// kicks are left.
    /// </summary>
    bool mIsVoteDone;

    static GameManager Game => GameManager.GetInstance();
    static ProfileManager Prefs => Game.ProfileManager;
    static bool IsInLobby => QZ_UtilityClass.IsLobbyScene(Scenes.Active);

    protected override void OnCreated()
    {
        mKickTab.Tapped += OnKickUIShowTap;
        mChatTab.Tapped += OnKickUIHideTap;
        mVote.Tapped += OnKickVoteButton;
    }

    protected override void OnEnabled()
    {
        Game.RaiseEvent += ListenToEvents;
        EventManager.AddEventListener<ActorAddedEventArgs>(OnSomebodyCame);
        EventManager.AddEventListener<ActorRemovedEventArgs>(OnSomebodyLeft);
        mCaution.Text = KICK_CAUTION;
        mVote.Text = KICK;
        // Events are missed while the screen is disabled, so the state is read anew here.
        UpdateUI();
        HideContainer();
    }

    protected override void OnDisabled()
    {
        Game.RaiseEvent -= ListenToEvents;
        EventManager.RemoveEventListener<ActorAddedEventArgs>(OnSomebodyCame);
        EventManager.RemoveEventListener<ActorRemovedEventArgs>(OnSomebodyLeft);
        HideContainer();
    }

    public void ResetValues() => mIsVoteDone = false;

    public void UpdateUI()
    {
        mKickTab.Interactable = !Prefs.isGameMatchStartingEvent;
        if (Prefs.isGameMatchStartingEvent)
        {
            HideContainer();
            return;
        }
        // Comes before the branches, since a match with too few voters replaces this text.
        SetKickRemainingText();
        if (IsInLobby)
        {
            // In a lobby, only the host of a room that isn't public gets the tabs, and only if
            // there is somebody to kick. Otherwise the title takes their place.
            mKickTab.Node.Active = mChatTab.Node.Active = !Game.IsPublic() && Game.GameData.IsHost() && Candidates().Count > 0;
            mTitle.Node.Active = !mKickTab.Node.Active;
            if (!mKickTab.Node.Active) HideContainer();
        }
        else if (Game.GameData.GetCurrentGamePlayer() is not { IsAlive: true })
        {
            // Also reached if there is no current player at all, not just an eliminated one.
            HideContainer();
            mKickTab.Interactable = false;
        }
        else if (VotersInMatch() < kFewest)
        {
            mRemaining.Text = INSUFFICENT_PLAYER;
        }
        mVote.Interactable = CanVote;
    }

    bool CanVote => !mIsVoteDone && Prefs.iKickRemainingCount > 0 && !Prefs.isKickRunningOn && (IsInLobby || VotersInMatch() >= kFewest);

    /// <summary>Devils who know each other count twice: they could decide every vote.</summary>
    static int VotersInMatch()
    {
        var players = Game.GameData.GetAllGamePlayersInclGameEnd() ?? [];
        if (Game.Mode is not (GameMode.HIDE_N_SEEK or GameMode.COPS_N_ROBBERS)) return players.Count(player => player.IsAlive);
        int devils = players.Count(player => player.IsDevil);
        // Eliminated players count here, too. Three players with two devils give 3 + 2 = 5, enough
        // for a vote, but with one devil they give 3, which is too few.
        return players.Count + (devils >= 2 ? devils : 0);
    }

    static List<IPlayer> Candidates()
    {
        string? me = Game.GameData.GetCurrentGamePlayer()?.Id;
        // Leaves out the player themselves, and in a match also those who were eliminated.
        return [.. (Game.GameData.GetAllGamePlayersInclGameEnd() ?? []).Where(player => player.Id != me && (IsInLobby || player.IsAlive))];
    }

    public void ShowContainer()
    {
        // Hiding all rows first removes those who left or were eliminated. The loop then shows the
        // rest again.
        foreach (var row in mRows.Values) row.Node.Active = false;
        foreach (var player in Candidates())
        {
            if (!mRows.TryGetValue(player.Id, out var row)) mRows[player.Id] = row = mRow.Make(mListContent).Get<KickPrefabScript>()!;
            row.Node.Active = true;
            row.SetPlayerName(player, PlayerNameOnTap);
        }
        mContainer.Active = true;
        (mKickTab.Style, mChatTab.Style) = ("secondary", "menu");
        mVote.Interactable = CanVote;
        if (Prefs.isKickRunningOn) mRemaining.Text = KICK_VOTE_INITIATED;
    }

    public void HideContainer()
    {
        mContainer.Active = false;
        (mKickTab.Style, mChatTab.Style) = ("menu", "secondary");
    }

    void SetKickRemainingText() => mRemaining.Text = $"{KICK_REMAINING} : {Prefs.iKickRemainingCount}";

    void OnKickUIShowTap()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        if (!mContainer.Active) ShowContainer();
    }

    void OnKickUIHideTap() => HideContainer();

    void PlayerNameOnTap(IPlayer player)
    {
        // A player without a kick left can't choose. During a running vote they can, but CanVote
        // keeps the button off.
        if (mIsVoteDone || Prefs.iKickRemainingCount < 1) return;
        mSelected = player;
        foreach (var (id, row) in mRows) row.Select(id == player.Id);
    }

    void OnKickVoteButton()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        if (!CanVote || mSelected is not { } target) return;
        // In a match the count stays as it is here. KickPopupScript sets it to 0 when the vote
        // starts.
        if (IsInLobby) Prefs.iKickRemainingCount--;
        // Set before the server answers, so a second tap in a match sends nothing.
        mIsVoteDone = true;
        Game.SFS.VoteToKickPlayer(target.Id);
        // The next kick needs a new choice.
        mSelected = null;
        foreach (var row in mRows.Values) row.Select(false);
        SetKickRemainingText();
        // The host of a lobby decides alone, and may go on; in a match the vote comes first.
        if (IsInLobby && Prefs.iKickRemainingCount > 0) mIsVoteDone = false;
        // A host with 2 kicks has 1 left and keeps the list open. With the last one used, the list
        // closes.
        if (Prefs.iKickRemainingCount < 1) HideContainer();
        mVote.Interactable = CanVote;
    }

    void ListenToEvents(string sender, CoreEvent? told)
    {
        if (told is PlayerLeftEvent or PlayerJoinedEvent) Refresh();
        else if (told is VoteKickStartedEvent or VoteKickUpdatedEvent) HideContainer();
        else if (told is VoteKickEndedEvent) UpdateUI();
    }

    void OnSomebodyCame(ActorAddedEventArgs e)
    {
        if (e.ActorAdded.Type == Types.PLAYER) Refresh();
    }

    void OnSomebodyLeft(ActorRemovedEventArgs e)
    {
        if (e.ActorRemoved.Type == Types.PLAYER) Refresh();
    }

    void Refresh()
    {
        // UpdateUI may close the list, so whether to fill it again is checked only afterwards.
        UpdateUI();
        if (mContainer.Active) ShowContainer();
    }
}
