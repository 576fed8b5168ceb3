using System.Collections;
using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Offers another match in the same classic room, and takes the player back to its lobby.</summary>
public sealed class ClassicReplay : Component
{
    const int kTransferTime = 5, kMaxHeads = 3;
    const float kPopTime = 0.2f, kSpectatorDelay = 10, kMinTimeLeft = 2, kButtonTextYAboveMessage = -12, kButtonTextY = -28;

    [Field] Button mReplayBtn = null!;
    [Field] Label mReplayBtnTxt = null!;
    [Field] Label mReplayErrorText = null!;
    [Field] Node mCountPanel = null!;
    [Field] Label m_replayPlayerCount = null!;
    [Field] Node m_playerIconHolder = null!;
    [Field] Template m_playerIconPrefab = null!;
    [Field] Node m_spectatorPopup = null!;
    [Field] Label m_spectatorMsgTxt = null!;

    readonly HashSet<string> mVoters = [];
    Routine? mReplayTimerCo;
    bool mIsOffered, mHasPressedReplay, mIsLeaving;

    /// <summary>Called when the offer of another match has ended, or if there is none. Not called for spectators while they wait for that match.</summary>
    public Action? Ended { get; set; }

    /// <summary>True while the offer is open and the player hasn't asked for another match.</summary>
    public bool IsOpen => mIsOffered && !mHasPressedReplay;

    /// <summary>True once the player has asked for another match, or is taken along to it as a spectator. False again if the request fails.</summary>
    public bool HasPressed => mHasPressedReplay;

    static GameManager Game => GameManager.GetInstance();
    static Game? Room => Game.GameData.Game;
    static bool IsWatching => Game.GameData.GetMyPlayer() is { IsSpectator: true };
    static bool IsMatchOver => IsLobbyOpen || Room?.GameStatus == GameStatus.GAME_END;
    static bool IsLobbyOpen => Room?.GameStatus is GameStatus.REPLAY_LOBBY or GameStatus.LOBBY;

    /// <summary>
    /// True if the button opens the page of the event instead of asking for another match: in public rooms, unless the player is there with friends.
    /// </summary>
    static bool LeadsToEvent => Game.IsGameEvent() && LastParty.IsWithoutFriends;

    /// <summary>
    /// True if a spectator is taken along to the next match. For spectators without friends in a public room, events and some modes don't allow that.
    /// </summary>
    static bool TakesSpectatorsAlong => !LastParty.IsWithoutFriends || (!Game.IsGameEvent() && MatchTraits.Current.TakesSpectatorsAlong);

    protected override void OnCreated() => mReplayBtn.Tapped += OnReplayBtnTapped;

    protected override void OnEnabled()
    {
        Game.RaiseEvent += ListenToEvents;
        m_spectatorPopup.Active = false;
        mCountPanel.Active = false;
        mReplayBtn.Node.Active = !IsWatching;
        // Enter and Space press a button that has a ring. A button that costs a fee must not be pressed that easily.
        bool isFree = RoomEntry.Event?.eventCustomData?.eventFee is null;
        mReplayBtn.Ring = LeadsToEvent || isFree;
        // Friends who went to a public room together return to their own room instead.
        bool staysInRoom = Game.SFS.IsConnectedToGameRoom() && !LastParty.IsInPublicRoom;
        bool followsAsSpectator = staysInRoom && IsWatching && TakesSpectatorsAlong;
        bool canReplay = staysInRoom && !IsWatching && IsMatchOver;
        if (followsAsSpectator) Schedule(CheckAndShowSpectatorPopUP, after: IsLobbyOpen ? 0 : kSpectatorDelay);
        else if (canReplay) OfferReplay();
        else Ended?.Invoke();
    }

    void OfferReplay()
    {
        mIsOffered = true;
        ShowReplayTimerInfo(ReplayOffer.Invitation());
        // In the next frame, once everything below this node is enabled.
        Schedule(CountEarlyVotes, after: 0);
    }

    /// <summary>Counts the players who have asked for another match already, while the rewards were still shown.</summary>
    void CountEarlyVotes()
    {
        foreach (var player in Room?.PlayersInclGameEnd ?? [])
            if (player.WantsToReplay) OnPlayersTappedReplay(player.Id);
    }

    protected override void OnDisabled() => Game.RaiseEvent -= ListenToEvents;

    /// <summary>
    /// Shows a countdown if the offer expires, or once the player has pressed REPLAY. Until then, a private room shows the fee of its event.
    /// </summary>
    /// <param name="countdown">Text of the countdown, with {0} in place of the seconds left.</param>
    void ShowReplayTimerInfo(string countdown)
    {
        Stop(mReplayTimerCo);
        bool doesOfferExpire = Game.IsPublic() && !LeadsToEvent;
        if (mHasPressedReplay || doesOfferExpire)
        {
            // Stays empty if the room has no countdown.
            ShowReplayMessage("");
            mReplayTimerCo = Run(UpdateReplayTimer(countdown));
            return;
        }
        string fee = Game.IsPublic() ? "" : Fee();
        ShowReplayMessage(fee);
    }

    /// <summary>Text with the fee that an event charges for each match; empty if there is none.</summary>
    static string Fee()
    {
        if (RoomEntry.Event?.eventCustomData?.eventFee is not { } fee) return "";
        int price = (int)Math.Round(fee.Value);
        return ScriptLocalization.Format("REPLAY_FEE", price, QZ_UtilityClass.GetRewardDescription(fee.Type, price));
    }

    IEnumerator UpdateReplayTimer(string countdown)
    {
        // The countdown itself doesn't end the offer. When it is over, a public room evicts players who haven't asked for another match, and the
        // disconnection ends the offer.
        while (Room?.TimeLeftForTimerType(TimerType.STATUS_CHANGE_IN) is { } left)
        {
            ShowReplayMessage(string.Format(CultureInfo.InvariantCulture, countdown, (int)MathF.Ceiling(left)));
            yield return Wait.AppSeconds(0.2f);
        }
    }

    /// <summary>Ends the offer. Shows the reason if one is given.</summary>
    void OnReplayTimerEnded(string? why = null)
    {
        Stop(mReplayTimerCo);
        mIsOffered = false;
        if (why != null) QZPopUpManager.Instance?.ShowNotice(why);
        Ended?.Invoke();
    }

    void ShowReplayBtnDisabledState() => mReplayBtn.Interactable = false;

    void ShowReplayMessage(string message)
    {
        mReplayErrorText.Text = message;
        mReplayBtnTxt.Rect.Position = mReplayBtnTxt.Rect.Position with { Y = message.Length > 0 ? kButtonTextYAboveMessage : kButtonTextY };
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
        // The lobby of a public room sends home players who can't pay the fee.
        if (Game.IsPublic() && !RoomEntry.CheckFeeOrShowMessage(RoomEntry.Event)) return;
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
        ReplayOffer.LogNextScreen("match_end_replay", "Replay", "Game_Screen");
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
        MenuNavigation.GoToEvent(id).Forget();
    }

    void ListenToEvents(string eventName, CoreEvent? gameEvent)
    {
        switch (gameEvent)
        {
            case DisconnectedEvent lost:
                m_spectatorPopup.Active = false;
                QZPopUpManager.Instance?.HidePlayerProfileScreen();
                // A public room evicts players who haven't asked for another match. They get no message.
                if (!mHasPressedReplay || mIsLeaving) OnReplayTimerEnded();
                else if (lost.Reason == DisconnectionReason.CONNECTION_FAILED) OnReplayTimerEnded(CONNECTION_FAILED);
                else OnReplayTimerEnded(GAME_NO_LONGER);
                break;
            case ReplayFailedEvent failed:
                mHasPressedReplay = false;
                OnReplayTimerEnded(CoreEvent.ErrorCodeLocalizedMsg(failed.ErrorCode));
                break;
            case PlayerWantsToReplayEvent wants: OnPlayersTappedReplay(wants.Id); break;
            case GameStatusUpdatedEvent when IsWatching && IsLobbyOpen: CheckAndShowSpectatorPopUP(); break;
        }
        bool mayHaveOpenedLobby = gameEvent is GameStatusUpdatedEvent or PlayerWantsToReplayEvent or FullStateRefreshEvent;
        // Spectators get a countdown instead.
        if (mayHaveOpenedLobby && !IsWatching) GoToLobbyIfOpen();
    }

    /// <summary>Adds a player to those who want another match. Repeated reports are ignored.</summary>
    void OnPlayersTappedReplay(string replayedPlayerId)
    {
        if (IsWatching || LeadsToEvent || !mVoters.Add(replayedPlayerId)) return;
        if (mVoters.Count <= kMaxHeads)
        {
            var head = m_playerIconPrefab.Make(m_playerIconHolder);
            head.Get<PlayerIcon>()!.SetPlayerColor(ClassicFigure.ColorOf(Room?.FindPlayer(replayedPlayerId)));
            head.Scale = Vector2.Zero;
            head.ScaleTo(1, 1, kPopTime).With(Ease.OutBack);
            QZ_SoundManager.Instance.PlayAudioClip("Player_Joined");
        }
        mCountPanel.Active = true;
        int mTotalPlayerInGameEnd = Room?.PlayersInclGameEnd?.Count(player => !player.IsSpectator) ?? 0;
        // Players who have asked for another match may have left since.
        int total = Math.Max(mVoters.Count, mTotalPlayerInGameEnd);
        m_replayPlayerCount.Text = $"{mVoters.Count}/{total}";
    }

    /// <summary>Takes the player to the lobby if it is open and the player wants another match.</summary>
    void GoToLobbyIfOpen()
    {
        if (mIsLeaving || !mHasPressedReplay || !IsLobbyOpen || !Game.SFS.IsConnectedToGameRoom()) return;
        mIsLeaving = true;
        Game.RestGameEndResponse();
        QZUIManager.Instance.LoadGameLobby(isRejoin: false, hideLoading: false);
        UIManager.Instance.CloseScreen(ScreenId.GameEndStatsScreenId, playAnimation: false);
    }

    /// <summary>
    /// Tells a spectator what the next match waits for: the host, or enough players in a public room. Starts the transfer once the lobby is open.
    /// </summary>
    void CheckAndShowSpectatorPopUP()
    {
        if (!TakesSpectatorsAlong) return;
        m_spectatorPopup.Active = true;
        if (!IsLobbyOpen)
        {
            m_spectatorMsgTxt.Text = Game.IsPublic() ? WAITING_FOR_ENOUGH_PLAYERS_TO_REPLAY : ScriptLocalization.Get("WAITING_FOR_HOST_REPLAY");
            return;
        }
        if (mHasPressedReplay) return;
        // From now on the spectator counts as a player who wants another match.
        mHasPressedReplay = true;
        Run(UpdateWaitTimerForSpectatorToJoinLobby());
    }

    /// <summary>Counts down the seconds until the spectator moves to the lobby. The countdown ends early if the lobby is about to close.</summary>
    IEnumerator UpdateWaitTimerForSpectatorToJoinLobby()
    {
        for (int left = kTransferTime; left > 0; left--)
        {
            if (Room?.TimeLeftForTimerType(TimerType.STATUS_CHANGE_IN) < kMinTimeLeft) break;
            m_spectatorMsgTxt.Text = string.Format(CultureInfo.InvariantCulture, TRANSFER_TO_LOBBY, left);
            yield return Wait.Seconds(1);
        }
        QZGameAnalyticsDataHandler.SetCurrentMatchJoinType(GameJoinType.Match_End_Replay);
        GoToLobbyIfOpen();
    }
}
