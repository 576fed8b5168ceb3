using System.Collections;
using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>The way into another match of the same classic room, and back into its lobby.</summary>
public sealed class ClassicReplay : Component
{
    const int kTransfer = 5, kShownHeads = 3;
    const float kPop = 0.2f, kSpectatorWaits = 10, kLastMoment = 2, kWordAboveMessage = -12, kWordAlone = -28;

    [Field] Button mReplayBtn = null!;
    [Field] Label mReplayBtnTxt = null!;
    [Field] Label mReplayErrorText = null!;
    [Field] Node mCountPanel = null!;
    [Field] Label m_replayPlayerCount = null!;
    [Field] Node m_playerIconHolder = null!;
    [Field] Template m_playerIconPrefab = null!;
    [Field] Node m_spectatorPopup = null!;
    [Field] Label m_spectatorMsgTxt = null!;

    readonly HashSet<string> mWanting = [];
    Routine? mReplayTimerCo;
    bool mIsOffered, mHasPressedReplay, mIsLeaving;

    /// <summary>The offer is over, or never was one.</summary>
    public Action? Ended { get; set; }

    /// <summary>It waits for my answer, and not for long, even where no countdown is shown.</summary>
    public bool IsOpen => mIsOffered && !mHasPressedReplay;

    /// <summary>I have asked for it.</summary>
    public bool HasPressed => mHasPressedReplay;

    static GameManager Game => GameManager.GetInstance();
    static Game? Room => Game.GameData.Game;
    static bool IsWatching => Game.GameData.GetMyPlayer() is { IsSpectator: true };
    static bool IsMatchOver => IsLobbyOpen || Room?.GameStatus == GameStatus.GAME_END;
    static bool IsLobbyOpen => Room?.GameStatus is GameStatus.REPLAY_LOBBY or GameStatus.LOBBY;

    /// <summary>Strangers meet on the event's page; friends stay in their room, also when their host has opened it to all.</summary>
    static bool LeadsToEvent => Game.IsGameEvent() && LastParty.IsAmongStrangers;

    /// <summary>Among strangers neither to an event nor to the next playground.</summary>
    static bool TakesSpectatorsAlong => !LeadsToEvent && (MatchTraits.Current.TakesWatchersAlong || !LastParty.IsAmongStrangers);

    protected override void OnCreated() => mReplayBtn.Tapped += OnReplayBtnTapped;

    protected override void OnEnabled()
    {
        Game.RaiseEvent += ListenToEvents;
        m_spectatorPopup.Active = mCountPanel.Active = false;
        mReplayBtn.Node.Active = !IsWatching;
        mReplayBtn.Ring = LeadsToEvent || Fee() == "";
        // friends who are out among strangers go back to their own room
        bool isOpen = Game.SFS.IsConnectedToGameRoom() && !LastParty.IsOut;
        if (IsWatching && TakesSpectatorsAlong && isOpen) Schedule(CheckAndShowSpectatorPopUP, IsLobbyOpen ? 0 : kSpectatorWaits);
        else if (!IsWatching && isOpen && IsMatchOver)
        {
            mIsOffered = true;
            ShowReplayTimerInfo(ReplayOffer.Invitation());
            Schedule(CountEarlyVotes, 0);
        }
        else Ended?.Invoke();
    }

    /// <summary>Some have asked while I still read what I was paid.</summary>
    void CountEarlyVotes()
    {
        foreach (var player in Room?.PlayersInclGameEnd ?? [])
            if (player.WantsToReplay) OnPlayersTappedReplay(player.Id);
    }

    protected override void OnDisabled() => Game.RaiseEvent -= ListenToEvents;

    /// <summary>Friends among themselves have all the time in the world, and an event's page stays open; who has answered waits for the others.</summary>
    void ShowReplayTimerInfo(string message)
    {
        Stop(mReplayTimerCo);
        ShowReplayMessage(mHasPressedReplay || Game.IsPublic() ? "" : Fee());
        if (mHasPressedReplay || Game.IsPublic() && !LeadsToEvent) mReplayTimerCo = Run(UpdateReplayTimer(message));
    }

    /// <summary>An event takes it again for each match.</summary>
    static string Fee()
    {
        if (RoomEntry.Event?.eventCustomData?.eventFee is not { } fee) return "";
        int price = (int)Math.Round(fee.Value);
        return ScriptLocalization.Format("REPLAY_FEE", price, QZ_UtilityClass.GetRewardDescription(fee.Type, price));
    }

    IEnumerator UpdateReplayTimer(string message)
    {
        // The room takes votes until its lobby closes; it says itself when the next part begins.
        while (Room?.TimeLeftForTimerType(TimerType.STATUS_CHANGE_IN) is { } left)
        {
            ShowReplayMessage(string.Format(CultureInfo.InvariantCulture, message, (int)MathF.Ceiling(left)));
            yield return Wait.AppSeconds(0.2f);
        }
    }

    void OnReplayTimerEnded(string? why = null)
    {
        Stop(mReplayTimerCo);
        mIsOffered = false;
        if (why != null) QZPopUpManager.Instance?.ShowNotice(why);
        Ended?.Invoke();
    }

    void ShowReplayBtnDisabledState() => mReplayBtn.Interactable = false;

    void ShowReplayMessage(string reason)
    {
        mReplayErrorText.Text = reason;
        mReplayBtnTxt.Rect.Position = mReplayBtnTxt.Rect.Position with { Y = reason.Length > 0 ? kWordAboveMessage : kWordAlone };
    }

    void OnReplayBtnTapped()
    {
        if (mHasPressedReplay || mIsLeaving) return;
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickPositive);
        if (LeadsToEvent)
        {
            GoToEvent();
            return;
        }
        // where strangers play, too, the lobby would put him out
        if (Game.IsPublic() && !RoomEntry.CanPayFee(RoomEntry.Event)) return;
        if (Room?.GameSettings is null || !Game.SFS.IsConnectedToGameRoom())
        {
            OnReplayTimerEnded(GAME_NO_LONGER);
            return;
        }
        ReplayMatch();
    }

    void ReplayMatch()
    {
        mHasPressedReplay = true;
        ShowReplayBtnDisabledState();
        QZGameAnalyticsDataHandler.SetCurrentMatchJoinType(GameJoinType.Match_End_Replay);
        ReplayOffer.LogWayOut("match_end_replay", "Replay", "Game_Screen");
        Game.PlayerCanvasMode = PlayerCanvasMode.eLobby;
        Game.SFS.Replay();
        ShowReplayTimerInfo(TRANSFER_IN);
    }

    void GoToEvent()
    {
        mIsLeaving = true;
        ShowReplayBtnDisabledState();
        string id = Room!.EventId;
        Game.RestGameEndResponse();
        Game.PlayerCanvasMode = PlayerCanvasMode.eGameOptionsMenu;
        UIManager.Instance.CloseScreen(ScreenId.GameEndStatsScreenId);
        MenuRoad.GoToEvent(id).Forget();
    }

    void ListenToEvents(string sender, CoreEvent? told)
    {
        switch (told)
        {
            case DisconnectedEvent lost:
                m_spectatorPopup.Active = false;
                QZPopUpManager.Instance?.HidePlayerProfileScreen();
                // The room puts out everybody who wants no other match: that is no news.
                if (!mHasPressedReplay || mIsLeaving) OnReplayTimerEnded();
                else OnReplayTimerEnded(lost.Reason == DisconnectionReason.CONNECTION_FAILED ? CONNECTION_FAILED : GAME_NO_LONGER);
                break;
            case ReplayFailedEvent failed:
                mHasPressedReplay = false;
                OnReplayTimerEnded(CoreEvent.ErrorCodeLocalizedMsg(failed.ErrorCode));
                break;
            case PlayerWantsToReplayEvent wants: OnPlayersTappedReplay(wants.Id); break;
            case GameStatusUpdatedEvent when IsWatching && IsLobbyOpen: CheckAndShowSpectatorPopUP(); break;
        }
        // who only watched is counted down to it
        if (!IsWatching && told is GameStatusUpdatedEvent or PlayerWantsToReplayEvent or FullStateRefreshEvent) GoToLobby();
    }

    /// <summary>Each head once, however often it is told.</summary>
    void OnPlayersTappedReplay(string replayedPlayerId)
    {
        if (IsWatching || LeadsToEvent || !mWanting.Add(replayedPlayerId)) return;
        if (mWanting.Count <= kShownHeads)
        {
            var head = m_playerIconPrefab.Make(m_playerIconHolder);
            head.Get<PlayerIcon>()!.SetPlayerColor(ClassicFigure.ColorOf(Room?.FindPlayer(replayedPlayerId)));
            head.Scale = Vector2.Zero;
            head.ScaleTo(1, 1, kPop).With(Ease.OutBack);
            QZ_SoundManager.Instance.PlayAudioClip("Player_Joined");
        }
        mCountPanel.Active = true;
        int mTotalPlayerInGameEnd = Room?.PlayersInclGameEnd?.Count(player => !player.IsSpectator) ?? 0;
        m_replayPlayerCount.Text = $"{mWanting.Count}/{Math.Max(mWanting.Count, mTotalPlayerInGameEnd)}";
    }

    void GoToLobby()
    {
        if (mIsLeaving || !mHasPressedReplay || !IsLobbyOpen || !Game.SFS.IsConnectedToGameRoom()) return;
        mIsLeaving = true;
        Game.RestGameEndResponse();
        QZUIManager.Instance.LoadGameLobby(isRejoin: false, hideLoading: false);
        UIManager.Instance.CloseScreen(ScreenId.GameEndStatsScreenId, false);
    }

    /// <summary>Who only watched waits for the host, or among strangers for enough players, and is then taken along.</summary>
    void CheckAndShowSpectatorPopUP()
    {
        if (!TakesSpectatorsAlong) return;
        m_spectatorPopup.Active = true;
        if (!IsLobbyOpen) m_spectatorMsgTxt.Text = Game.IsPublic() ? WAITING_FOR_ENOUGH_PLAYERS_TO_REPLAY : ScriptLocalization.Get("WAITING_FOR_HOST_REPLAY");
        else if (!mHasPressedReplay)
        {
            mHasPressedReplay = true;
            Run(UpdateWaitTimerForSpectatorToJoinLobby());
        }
    }

    /// <summary>A lobby that is about to close does not wait until he has read it all.</summary>
    IEnumerator UpdateWaitTimerForSpectatorToJoinLobby()
    {
        for (int left = kTransfer; left > 0 && Room?.TimeLeftForTimerType(TimerType.STATUS_CHANGE_IN) is not < kLastMoment; left--)
        {
            m_spectatorMsgTxt.Text = string.Format(CultureInfo.InvariantCulture, TRANSFER_TO_LOBBY, left);
            yield return Wait.Seconds(1);
        }
        QZGameAnalyticsDataHandler.SetCurrentMatchJoinType(GameJoinType.Match_End_Replay);
        GoToLobby();
    }
}
