using System.Collections;
using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>The way into another match of the same room: how long it is open, who wants it, and back into the lobby.</summary>
public sealed class ReplayOffer : Component
{
    const int kTransfer = 3, kShownHeads = 3;
    const float kPop = 0.2f, kLooksEvery = 0.5f, kSpectatorWaits = 8;

    [Field] Button mReplayBtn = null!;
    [Field] Label mReplayErrorText = null!;
    [Field] Node mCountPanel = null!;
    [Field] Label m_replayPlayerCount = null!;
    [Field] Node m_playerIconHolder = null!;
    [Field] Image m_playerIconPrefab = null!;
    [Field] Node m_spectatorPopup = null!;
    [Field] Label m_spectatorMsgTxt = null!;

    /// <summary>Where no other way leads on it stands out.</summary>
    [Field] string mStyle = "secondary";

    Routine? mReplayTimerCo, mSpectatorLobbyTransferCo;
    int mTimeRemainingForReplayOption;
    bool mIsGameReplayedByHost, mHasPressedReplay;

    /// <summary>The offer is over, or never was one.</summary>
    public Action? Ended { get; set; }

    /// <summary>Another match can still be asked for.</summary>
    public bool IsReplay { get; private set; }

    /// <summary>It waits for my answer, and not for long.</summary>
    public bool IsOpen => IsReplay && !mHasPressedReplay;

    /// <summary>I have asked for it.</summary>
    public bool HasPressed => mHasPressedReplay;

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;
    static int SecondsLeft => (Room.Game().GetTimer(Ids.PLAYER_REPLAY_TIMER)?.TimeLeft ?? 0) / 1000;

    /// <summary>Tells the analytics where the player goes from the end of a match.</summary>
    public static void LogWayOut(string tap, string action, string target)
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
        if (Room.MyPlayer().IsSpectator()) Schedule(ShowRejoinToLobbyPopUp, kSpectatorWaits);
        mReplayBtn.Node.Active = IsReplay = false;
        mReplayBtn.Ring = RoomEntry.Event?.eventCustomData?.eventFee is null;
        Schedule(Begin, 0, kLooksEvery);
        OnGameStatusChanged();
    }

    /// <summary>The room counts down only when everybody has seen who won.</summary>
    void Begin()
    {
        if (LastParty.IsOut)
        {
            Unschedule(Begin);
            Ended?.Invoke();
            return;
        }
        UpdateTimerValue();
        if (mTimeRemainingForReplayOption < 1 || mIsGameReplayedByHost) return;
        Unschedule(Begin);
        if (Room.MyPlayer().IsSpectator()) return;
        if (!Util.CanShowReplayButton())
        {
            // Who is new is not asked; he need not wait for the way home either.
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

    /// <summary>An event takes its fee again for each match.</summary>
    public static string Invitation()
    {
        if (RoomEntry.Event?.eventCustomData?.eventFee is not { } fee)
            return Game.IsPublic() ? REPLAY_STARTS_IN : ScriptLocalization.Get("REPLAY_KEEPS_PARTY");
        int price = (int)Math.Round(fee.Value);
        return ScriptLocalization.Format("REPLAY_COSTS", price, QZ_UtilityClass.GetRewardDescription(fee.Type, price), "{0}");
    }

    void ShowReplayBtnEnableState()
    {
        mReplayBtn.Node.Active = mReplayBtn.Interactable = true;
        mReplayBtn.Node.Scale = Vector2.Zero;
        mReplayBtn.Node.ScaleTo(1, 1, kPop).With(Ease.OutBack);
    }

    void ShowReplayBtnDisabledState() => mReplayBtn.Interactable = false;

    protected override void OnDisabled()
    {
        Unschedule(Begin);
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

    /// <summary>Whoever asked for a match is on his way to the lobby; for the others there is only the way home.</summary>
    void OnReplayTimerEnded()
    {
        if (mHasPressedReplay) return;
        IsReplay = mReplayBtn.Node.Active = mCountPanel.Active = m_playerIconHolder.Active = false;
        Ended?.Invoke();
    }

    void ShowReplayMessage(string text) => mReplayErrorText.Text = m_spectatorMsgTxt.Text = text;

    /// <summary>Who only watched has no vote: he is told what he waits for.</summary>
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
        LogWayOut("match_end_replay", "Replay", "Game_Screen");
        if (!Game.SFS.IsConnectedToGameRoom())
        {
            Refuse(GAME_NO_LONGER);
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

    void ListenToEvents(string name, CoreEvent? told)
    {
        if (told is ReplayFailedEvent failed) Refuse(CoreEvent.ErrorCodeLocalizedMsg(failed.ErrorCode));
        if (told is not DisconnectedEvent lost) return;
        if (mHasPressedReplay && lost.Reason == DisconnectionReason.CONNECTION_FAILED) QZPopUpManager.Instance?.ShowNotice(CONNECTION_FAILED);
        HideSpectatorLobbyTransferPopup();
        QZPopUpManager.Instance?.HidePlayerProfileScreen();
        Stop(mReplayTimerCo);
        mHasPressedReplay = false;
        OnReplayTimerEnded();
    }

    /// <summary>He reads why, and the offer is over: what waited for his answer may come.</summary>
    void Refuse(string why)
    {
        Stop(mReplayTimerCo);
        mHasPressedReplay = false;
        QZPopUpManager.Instance?.ShowNotice(why);
        OnReplayTimerEnded();
    }

    void HideSpectatorLobbyTransferPopup()
    {
        m_spectatorPopup.Active = false;
        Stop(mSpectatorLobbyTransferCo);
    }

    /// <summary>The heads of the first, and the number of all who want another match, for those who are asked themselves.</summary>
    void OnPlayersTappedReplay()
    {
        if (!IsReplay) return;
        var players = Room.Players().Concat(Room.leftPlayers() ?? []).ToList();
        var votes = players.FindAll(player => player.IsReplay());
        int most = Room.GeneralSettings()?.maxPlayers ?? players.Count;
        mCountPanel.Active = votes.Count > 0;
        m_replayPlayerCount.Text = $"{votes.Count}/{Math.Min(players.Count, most)}";
        for (int i = m_playerIconHolder.Children.Length - 1; i < Math.Min(votes.Count, kShownHeads); i++)
        {
            var head = m_playerIconPrefab.Node.Copy();
            head.Active = true;
            head.Get<Image>()!.Sprite = PortraitOf(votes[i]);
            head.Scale = Vector2.Zero;
            head.ScaleTo(1, 1, kPop).With(Ease.OutBack);
            QZ_SoundManager.Instance.PlayAudioClip("Player_Joined");
        }
    }

    static Sprite? PortraitOf(Actor player) =>
        player.GetHeroData()?.GetPlayerHero()?.HeroAvatar is { } look ? IconManager.Instance.GetHeroIconSprite(look, isProfile: true) : null;

    void OnGameStatusChanged()
    {
        if (mIsGameReplayedByHost || Util.GetGameStatus()?.CurrentStatus is not (Statuses.STARTING or Statuses.LOBBY or Statuses.REPLAY_LOBBY)) return;
        mIsGameReplayedByHost = true;
        Stop(mReplayTimerCo);
        m_spectatorPopup.Active = Room.MyPlayer().IsSpectator();
        mReplayBtn.Node.Active = !m_spectatorPopup.Active;
        ShowReplayBtnDisabledState();
        mSpectatorLobbyTransferCo = Run(UpdateWaitTimerForSpectatorToJoinLobby());
    }

    IEnumerator UpdateWaitTimerForSpectatorToJoinLobby()
    {
        for (int left = kTransfer; left > 0; left--)
        {
            ShowReplayMessage(string.Format(CultureInfo.InvariantCulture, TRANSFER_TO_LOBBY, left));
            yield return Wait.Seconds(1);
        }
        Game.RestGameEndResponse();
        QZGameAnalyticsDataHandler.SetCurrentMatchJoinType(GameJoinType.Match_End_Replay);
        QZUIManager.Instance.LoadGameLobby(isRejoin: false, hideLoading: false);
        foreach (var screen in MatchFamilies.Current?.ResultScreens ?? [])
            UIManager.Instance.CloseScreen(screen, false);
    }
}
