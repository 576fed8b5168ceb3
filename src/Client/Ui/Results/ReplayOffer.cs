using System.Collections;
using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Offers another match in the same actor-component room, and takes the player back to its lobby.</summary>
public sealed class ReplayOffer : Component
{
    const int kTransferTime = 3, kMaxHeads = 3;
    const float kPopTime = 0.2f, kCheckInterval = 0.5f, kSpectatorDelay = 8;

    [Field] Button mReplayBtn = null!;
    [Field] Label mReplayErrorText = null!;
    [Field] Node mCountPanel = null!;
    [Field] Label m_replayPlayerCount = null!;
    [Field] Node m_playerIconHolder = null!;
    [Field] Image m_playerIconPrefab = null!;
    [Field] Node m_spectatorPopup = null!;
    [Field] Label m_spectatorMsgTxt = null!;

    /// <summary>Style of the REPLAY button, which is more prominent on screens without a NEXT button.</summary>
    [Field] string mStyle = "secondary";

    Routine? mReplayTimerCo, mSpectatorLobbyTransferCo;
    int mTimeRemainingForReplayOption;
    bool mHasPressedReplay;

    /// <summary>True once the room has returned to its lobby. The player is on the way there, too.</summary>
    bool mIsGameReplayedByHost;

    /// <summary>Called when the offer has ended, or if there is none. Not called for spectators while they wait for the next match.</summary>
    public Action? Ended { get; set; }

    /// <summary>True while the offer is shown, also after the player has accepted it.</summary>
    public bool IsReplay { get; private set; }

    /// <summary>True while the offer is shown and the player hasn't asked for another match.</summary>
    public bool IsOpen => IsReplay && !mHasPressedReplay;

    /// <summary>True once the player has asked for another match; false again if the request fails.</summary>
    public bool HasPressed => mHasPressedReplay;

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;
    static int SecondsLeft => (Room.Game().GetTimer(Ids.PLAYER_REPLAY_TIMER)?.TimeLeft ?? 0) / 1000;

    /// <summary>Reports to the analytics where the player goes after a match.</summary>
    public static void LogNextScreen(string tap, string action, string target)
    {
        QZGameAnalyticsDataHandler.LogUIButtonTapEvents(tap, "Game End Screen",
            QZGameAnalyticsDataHandler.GetCurrentMatchJoinType(), QZGameAnalyticsDataHandler.GetCurrentMatchMode());
        QZGameAnalyticsDataHandler.LogUIInteractionEvent(action, "GameEndStat_Screen", target, "Game_End_Stats_UI");
    }

    protected override void OnCreated()
    {
        mReplayBtn.Style = mStyle;
        mReplayBtn.Tapped += OnReplayBtnTapped;
    }

    protected override void OnEnabled()
    {
        AddAcsEvent();
        Game.RaiseEvent += ListenToEvents;
        if (Room.MyPlayer().IsSpectator()) Schedule(ShowRejoinToLobbyPopUp, kSpectatorDelay);
        IsReplay = false;
        mReplayBtn.Node.Active = false;
        // Enter and Space press a button that has a ring. A button that costs a fee must not be pressed that easily.
        mReplayBtn.Ring = RoomEntry.Event?.eventCustomData?.eventFee is null;
        Schedule(TryOpen, after: 0, every: kCheckInterval);
        OnGameStatusChanged();
    }

    /// <summary>Opens the offer once the countdown of the room has begun, which is when the winners are shown. Called repeatedly until then.</summary>
    void TryOpen()
    {
        if (LastParty.IsInPublicRoom)
        {
            // Friends who went to a public room together return to their own room instead.
            Unschedule(TryOpen);
            Ended?.Invoke();
            return;
        }
        UpdateTimerValue();
        if (mTimeRemainingForReplayOption < 1 || mIsGameReplayedByHost) return;
        Unschedule(TryOpen);
        if (Room.MyPlayer().IsSpectator()) return;
        if (!Util.CanShowReplayButton())
        {
            // New players without friends get no offer. The button that otherwise replaces the offer at its end appears at once.
            Ended?.Invoke();
            return;
        }
        IsReplay = true;
        mHasPressedReplay = Room.MyPlayer().IsReplay();
        ShowReplayBtnEnableState();
        if (mHasPressedReplay) ShowReplayBtnDisabledState();
        OnPlayersTappedReplay();
        ShowReplayTimerInfo(mHasPressedReplay ? TRANSFER_IN : Invitation());
    }

    /// <summary>Text of the offer, with {0} in place of the seconds left. Names the fee if an event charges one for each match.</summary>
    public static string Invitation()
    {
        if (RoomEntry.Event?.eventCustomData?.eventFee is not { } fee)
            return Game.IsPublic() ? REPLAY_STARTS_IN : ScriptLocalization.Get("REPLAY_KEEPS_PARTY");
        int price = (int)Math.Round(fee.Value);
        return ScriptLocalization.Format("REPLAY_COSTS", price, QZ_UtilityClass.GetRewardDescription(fee.Type, price), "{0}");
    }

    void ShowReplayBtnEnableState()
    {
        mReplayBtn.Interactable = true;
        mReplayBtn.Node.Active = true;
        mReplayBtn.Node.Scale = Vector2.Zero;
        mReplayBtn.Node.ScaleTo(1, 1, kPopTime).With(Ease.OutBack);
    }

    void ShowReplayBtnDisabledState() => mReplayBtn.Interactable = false;

    protected override void OnDisabled()
    {
        Unschedule(TryOpen);
        RemoveAcsEvent();
        Game.RaiseEvent -= ListenToEvents;
    }

    void AddAcsEvent()
    {
        EventManager.AddEventListener<ActorCompUpdatedEventArgs>(OnActorCompUpdated);
        EventManager.AddEventListener<GameEnteredEventArgs>(OnGameEntered);
        EventManager.AddEventListener<ServerDataSyncArgs>(OnServerDataSynced);
    }

    void RemoveAcsEvent()
    {
        EventManager.RemoveEventListener<ActorCompUpdatedEventArgs>(OnActorCompUpdated);
        EventManager.RemoveEventListener<GameEnteredEventArgs>(OnGameEntered);
        EventManager.RemoveEventListener<ServerDataSyncArgs>(OnServerDataSynced);
    }

    public void UpdateTimerValue() => mTimeRemainingForReplayOption = SecondsLeft;

    public void ShowReplayTimerInfo(string message)
    {
        Stop(mReplayTimerCo);
        mReplayTimerCo = Run(UpdateReplayTimer(message));
    }

    IEnumerator UpdateReplayTimer(string message)
    {
        while (mTimeRemainingForReplayOption >= 1)
        {
            ShowReplayMessage(string.Format(CultureInfo.InvariantCulture, message, mTimeRemainingForReplayOption));
            yield return Wait.AppSeconds(1);
            mTimeRemainingForReplayOption--;
        }
        OnReplayTimerEnded();
    }

    /// <summary>Called when the countdown has ended. If the player has accepted the offer, it stays open while they wait for the lobby.</summary>
    void OnReplayTimerEnded()
    {
        if (!mHasPressedReplay) CloseOffer();
    }

    /// <summary>Ends the offer of another match, even if the player has accepted it.</summary>
    void CloseOffer()
    {
        IsReplay = false;
        mReplayBtn.Node.Active = false;
        mCountPanel.Active = false;
        m_playerIconHolder.Active = false;
        Ended?.Invoke();
    }

    void ShowReplayMessage(string text)
    {
        mReplayErrorText.Text = text;
        m_spectatorMsgTxt.Text = text;
    }

    /// <summary>Tells a spectator, who can't ask for another match, what the next match waits for.</summary>
    void ShowRejoinToLobbyPopUp()
    {
        if (mIsGameReplayedByHost || SecondsLeft < 1 || !Game.SFS.IsConnectedToGameRoom()) return;
        m_spectatorPopup.Active = true;
        ShowReplayMessage(Game.IsPublic() ? WAITING_FOR_ENOUGH_PLAYERS_TO_REPLAY : WAITING_FOR_HOST_REPLAY);
    }

    void OnGameEntered(GameEnteredEventArgs args) => OnGameStatusChanged();
    void OnServerDataSynced(ServerDataSyncArgs args) => UpdateTimerValue();

    void OnReplayBtnTapped()
    {
        if (!IsReplay || mHasPressedReplay) return;
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickPositive);
        QZGameAnalyticsDataHandler.SetCurrentMatchJoinType(GameJoinType.Match_End_Replay);
        ReplayMatch();
    }

    void ReplayMatch()
    {
        LogNextScreen("match_end_replay", "Replay", "Game_Screen");
        if (!Game.SFS.IsConnectedToGameRoom())
        {
            Cancel(GAME_NO_LONGER);
            return;
        }
        mHasPressedReplay = true;
        ShowReplayBtnDisabledState();
        Game.PlayerCanvasMode = PlayerCanvasMode.eLobby;
        Game.SFS.Replay();
        ShowReplayTimerInfo(TRANSFER_IN);
    }

    void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        switch (e.CompUpdated.Type)
        {
            case Types.REPLAY: OnPlayersTappedReplay(); break;
            case Types.TIMER when e.CompUpdated.Id == Ids.PLAYER_REPLAY_TIMER: UpdateTimerValue(); break;
            case Types.STATUS: OnGameStatusChanged(); break;
        }
    }

    void ListenToEvents(string name, CoreEvent? gameEvent)
    {
        if (gameEvent is ReplayFailedEvent failed) Cancel(CoreEvent.ErrorCodeLocalizedMsg(failed.ErrorCode));
        if (gameEvent is not DisconnectedEvent lost) return;
        if (mHasPressedReplay && lost.Reason == DisconnectionReason.CONNECTION_FAILED) QZPopUpManager.Instance?.ShowNotice(CONNECTION_FAILED);
        HideSpectatorLobbyTransferPopup();
        QZPopUpManager.Instance?.HidePlayerProfileScreen();
        Stop(mReplayTimerCo);
        mHasPressedReplay = false;
        CloseOffer();
    }

    /// <summary>Tells the player why there is no other match, and closes the offer.</summary>
    void Cancel(string why)
    {
        Stop(mReplayTimerCo);
        mHasPressedReplay = false;
        QZPopUpManager.Instance?.ShowNotice(why);
        CloseOffer();
    }

    void HideSpectatorLobbyTransferPopup()
    {
        m_spectatorPopup.Active = false;
        Stop(mSpectatorLobbyTransferCo);
    }

    /// <summary>Shows how many players want another match, with the portraits of the first ones. Only players with an offer see this.</summary>
    void OnPlayersTappedReplay()
    {
        if (!IsReplay) return;
        var players = Room.Players().Concat(Room.leftPlayers() ?? []).ToList();
        var votes = players.FindAll(player => player.IsReplay());
        int maxPlayers = Room.GeneralSettings()?.maxPlayers ?? players.Count;
        mCountPanel.Active = votes.Count > 0;
        m_replayPlayerCount.Text = $"{votes.Count}/{Math.Min(players.Count, maxPlayers)}";
        // The holder also contains the hidden portrait that is copied here.
        int shownHeads = m_playerIconHolder.Children.Length - 1;
        for (int i = shownHeads; i < Math.Min(votes.Count, kMaxHeads); i++)
        {
            var head = m_playerIconPrefab.Node.Copy();
            head.Active = true;
            head.Get<Image>()!.Sprite = PortraitOf(votes[i]);
            head.Scale = Vector2.Zero;
            head.ScaleTo(1, 1, kPopTime).With(Ease.OutBack);
            QZ_SoundManager.Instance.PlayAudioClip("Player_Joined");
        }
    }

    static Sprite? PortraitOf(Actor player) =>
        player.GetHeroData()?.GetPlayerHero()?.HeroAvatar is { } look ? IconManager.Instance.GetHeroIconSprite(look, isProfile: true) : null;

    void OnGameStatusChanged()
    {
        if (mIsGameReplayedByHost) return;
        bool isRoomInLobby = Util.GetGameStatus()?.CurrentStatus is Statuses.STARTING or Statuses.LOBBY or Statuses.REPLAY_LOBBY;
        if (!isRoomInLobby) return;
        mIsGameReplayedByHost = true;
        Stop(mReplayTimerCo);
        bool isWatching = Room.MyPlayer().IsSpectator();
        m_spectatorPopup.Active = isWatching;
        // The button shows the countdown to the lobby, also to players who haven't tapped it.
        mReplayBtn.Node.Active = !isWatching;
        ShowReplayBtnDisabledState();
        mSpectatorLobbyTransferCo = Run(UpdateWaitTimerForSpectatorToJoinLobby());
    }

    /// <summary>Counts down, then takes the player to the lobby, whether they played or watched.</summary>
    IEnumerator UpdateWaitTimerForSpectatorToJoinLobby()
    {
        for (int left = kTransferTime; left > 0; left--)
        {
            ShowReplayMessage(string.Format(CultureInfo.InvariantCulture, TRANSFER_TO_LOBBY, left));
            yield return Wait.Seconds(1);
        }
        Game.RestGameEndResponse();
        QZGameAnalyticsDataHandler.SetCurrentMatchJoinType(GameJoinType.Match_End_Replay);
        QZUIManager.Instance.LoadGameLobby(isRejoin: false, hideLoading: false);
        foreach (var screen in MatchFamilies.Current?.ResultScreens ?? [])
            UIManager.Instance.CloseScreen(screen, playAnimation: false);
    }
}
