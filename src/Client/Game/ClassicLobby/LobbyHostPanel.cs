/*
 * Draws the classic lobby's room state. Redraw reads the room from Game.GameData afresh and hands
 * it to small methods that each set a few labels, nodes or buttons. It runs on enabling, on a text
 * change, and when LobbyManager calls it after room events. LobbyManager also drives the
 * countdown, the replay wait and the latency through their own methods, which share startingText
 * and the dial. Taps on the start button check the fee and then go to the server through Game.SFS.
 */
using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>
/// Shows the state of the room in the classic lobby, for example its code and the number of players, with the buttons to start and to join the match.
/// </summary>
public sealed class LobbyHostPanel : Component
{
    const int kFewPlayers = 4, kManyPlayers = 7;
    const float kFadeTime = 0.2f;

    [Field] Node mHostPanel = null!;
    [Field] FadeGroup mHostCanvasGroup = null!;
    [Field] Button mStartButton = null!;
    [Field] Label mNumberOfPlayersText = null!;
    [Field] ColoredHeads mHeads = null!;
    [Field] Node mParticipantPanel = null!;
    [Field] Label mGamePrivacyTxt_Participant = null!;
    [Field] Label mWaitingFor = null!;
    [Field] Node mSpectatorPanel = null!;
    [Field] Button mJoinAsPlayerButton = null!;
    [Field] Label mSpectatingTxt = null!;
    [Field] Label hostText = null!;
    [Field] Label startingText = null!;
    [Field] LobbyDial mStartingMatchCounterHolder = null!;
    [Field] CodeBlocks mGameCodeText = null!;
    [Field] Node mRoomCodeHolder = null!;
    [Field] Node mLock = null!;
    [Field] Label m_minimumPlayerInfoTxt = null!;
    [Field] Label m_numberOfSpectatorCnt = null!;
    [Field] Node m_spectorCountHolder = null!;
    [Field] LobbyPing pingText = null!;
    [Field] Image srGameModeName = null!;
    [Field] Label mModeTitle = null!;
    [Field] Sprite GameModeNormal = null!, GameModeHideSeek = null!, GameModeJailBreak = null!, GameModeSquidIsland = null!, GameModeSquidRoyale = null!;
    [Field] Sprite GameModeSRRLGL = null!, GameModeSRHoneyComb = null!, GameModeSRTugOfWar = null!, GameModeDevilPlayGround = null!;

    /// <summary>
    /// Both are null until first used. Each keeps writing to its target while it runs, so it must
    /// be stopped before other code sets startingText or the alpha of the host panel.
    /// </summary>
    Tween? strTextTween, mHostPanelFade;

    static GameManager Game => GameManager.GetInstance();
    /// <summary>
    /// Without a room, each access yields a new default object, so callers needn't check for null,
    /// but a value written to it would be lost.
    /// </summary>
    static Game Room => Game.GameData.Game ?? new();
    static GameSettings Settings => Room.GameSettings ?? new();
    /// <summary>
    /// Also true once the room has left the lobby phase, so the panels don't fall back to their
    /// waiting state while the match loads.
    /// </summary>
    static bool IsStarting =>
        Room.NextStatus is GameStatus.STARTING_MATCH or GameStatus.MATCH_INIT or GameStatus.IN_ISLAND_INT || !Game.GameData.IsGameInLobby(isRejoin: false);

    protected override void OnCreated()
    {
        mStartButton.Tapped += StartMatch;
        mJoinAsPlayerButton.Tapped += JoinAsPlayer;
    }

    protected override void OnEnabled()
    {
        Texts.Changed += Redraw;
        GamePlaySettingManager.OnSettingValueChangedByHost += OnSettingValueChangedByHost;
        // Redraw doesn't touch the latency, so it gets its first value here; later ones arrive
        // through SetPing.
        SetPing(Game.SFS.GetPingRate());
        Redraw();
    }

    protected override void OnDisabled()
    {
        Texts.Changed -= Redraw;
        GamePlaySettingManager.OnSettingValueChangedByHost -= OnSettingValueChangedByHost;
    }

    /// <summary>Updates the panels from the room's data. Countdown and latency are set separately.</summary>
    public void Redraw()
    {
        UpdateHostDetails(Room.Players.Find(player => player.IsHost));
        SetPlayerCountText();
        SetParticipantTexts();
        CheckAndEnableStartButton();
        SetMinimumPlayerRequiredInfo();
        // Must come before SetRoomCodeText, which fills in the code only while this holder is
        // active.
        ShowRoomCodeHolder(!Settings.IsPublic || GameSettingsManager.ConfigDetails.ShowCodeInPublic);
        SetRoomCodeText(HideRoomCodeForcefully: false);
        CheckForSpectatorCount();
        UpdateModeInLobbySprite();
    }

    public void SetPing(int latency) => pingText.Show(latency);

    /// <summary>Ends the countdown. In a public room, also shows what the lobby is waiting for. Despite its name, this hides no panel.</summary>
    public void HideHostPanelOnNotEnoughPlayer()
    {
        // Comes first because a running replay countdown would overwrite the text set below.
        StopCounter();
        string waitingText = MatchTraits.Of(Settings.Mode).WaitsForSquads ? WAIT_SQUAD : WAITING_FOR_PLAYER;
        startingText.Text = Settings.IsPublic ? waitingText : "";
    }

    public void UpdateLobbyUIOnGameStart(int startSeconds)
    {
        strTextTween?.Stop();
        startingText.Text = "";
        mStartingMatchCounterHolder.StartTimer(startSeconds);
    }

    public void ShowWaitingForReplayPlayersText(int forTime)
    {
        // In a private room this returns before StopCounter, so whatever the counter shows stays
        // as it is.
        if (!Settings.IsPublic) return;
        StopCounter();
        // Counts down to 1, not 0: with forTime 10, the text starts at 10 and reaches 1 after 10
        // seconds.
        strTextTween = Tween.Value(this, from: forTime, to: 1, time: forTime,
            left => startingText.Text = $"{WAITING_FOR_REPLAY_PLAYER} {(int)MathF.Round(left)}..").With(Ease.Linear);
    }

    public void StopCounter()
    {
        strTextTween?.Stop();
        mStartingMatchCounterHolder.Hide();
    }

    void UpdateHostDetails(Player? hostPlayer)
    {
        // False in a public room even for its host, who therefore gets the participant panel and
        // no start button.
        bool isPlayerHost = hostPlayer is { IsMe: true } && !Settings.IsPublic;
        bool isPlayerSpectator = Game.GameData.GetMyPlayer() is { IsSpectator: true };
        SetLowerPanelBasedOnPlayerRole(isPlayerHost, isPlayerSpectator);
        SetHostName(IsStarting ? null : hostPlayer);
    }

    void SetLowerPanelBasedOnPlayerRole(bool isPlayerHost, bool isPlayerSpectator)
    {
        // When the match is about to start, the host's own panel fades out, and the panel of the other players takes its place.
        bool isHostPanelFading = isPlayerHost && IsStarting;
        // Stopped before either branch, since a fade left from an earlier call would go on
        // lowering the alpha that is reset below.
        mHostPanelFade?.Stop();
        if (isHostPanelFading) mHostPanelFade = mHostCanvasGroup.FadeTo(0, kFadeTime).OnEnd(() => mHostPanel.Active = false);
        else
        {
            // A finished fade leaves the alpha at 0. Without this reset, the host panel would be
            // active but invisible after a cancelled start.
            mHostCanvasGroup.Alpha = 1;
            mHostPanel.Active = isPlayerHost;
        }
        // A host who is not a spectator sees this panel only during the start; a spectator never
        // does.
        mParticipantPanel.Active = !isPlayerSpectator && (!isPlayerHost || isHostPanelFading);
        string spectatorText = RoomEntry.CanAfford(RoomEntry.Event) ? SPECTATING : ScriptLocalization.Get("NO_TICKET");
        mSpectatingTxt.Text = isPlayerSpectator ? spectatorText : "";
        mSpectatingTxt.Node.Parent!.Active = isPlayerSpectator;
    }

    void SetHostName(Player? player)
    {
        // The name is chosen by a player and the label reads markup, so tags in it must be
        // escaped.
        string name = Label.Escape(player?.Avatar?.DisplayName ?? "");
        hostText.Text = player is null || Settings.IsPublic ? "" : $"{HOST} {name}";
    }

    void SetPlayerCountText()
    {
        var players = Room.Players;
        // The first matching arm wins: 3 players get the first colour, 4 to 6 yellow, and 7 or
        // more the last. The limits don't depend on MaxPlayers.
        string color = players.Count switch { < kFewPlayers => "#FF8A7A", < kManyPlayers => "yellow", _ => "#8CFF10" };
        mNumberOfPlayersText.Text = $"<color={color}>{players.Count}/{Settings.MaxPlayers}</color>";
        mHeads.Show(players, Settings.MaxPlayers);
    }

    void SetParticipantTexts()
    {
        // Starting outranks privacy, so the first arm ignores whether the room is public.
        mWaitingFor.Term = (IsStarting, Settings.IsPublic) switch
        {
            (true, _) => "READY_TO_GO",
            (_, true) => "WAITING_FOR_PLAYER",
            _ => "WAITING_FOR_HOST_REPLAY",
        };
        mGamePrivacyTxt_Participant.Text = Settings.IsPublic ? PUBLIC : PRIVATE;
    }

    void CheckAndEnableStartButton() => mStartButton.Interactable = Room.Players.Count >= Settings.MinPlayers && !IsStarting;

    void SetMinimumPlayerRequiredInfo()
    {
        bool startsByItself = Settings.IsPublic && !IsStarting && Room.GameStatus != GameStatus.REPLAY_LOBBY;
        // With MinPlayers 4, MinPlayersToAutoStart 6 and 5 players present, a public room in its
        // first lobby asks for 6, while a private room asks for nobody.
        int needed = startsByItself ? Settings.MinPlayersToAutoStart : Settings.MinPlayers;
        bool mustShowNeeded = Room.Players.Count < needed && !MatchTraits.Of(Settings.Mode).WaitsForSquads;
        if (mustShowNeeded) m_minimumPlayerInfoTxt.Text = string.Format(CultureInfo.InvariantCulture, ScriptLocalization.Get("MIN_PLAYER_INFO"), needed);
        else m_minimumPlayerInfoTxt.Text = PlayersAtResults.Count > 0 ? WAITING_FOR_REPLAY_PLAYER : "";
    }

    /// <summary>Names of players who still view the results of the last match. They miss a match that starts now.</summary>
    static List<string> PlayersAtResults =>
    [
        // Some are still in this room. The others belong to the party, but have played elsewhere.
        .. (Room.PlayersInclGameEnd ?? []).Where(player => player.InGameStatus == PlayerInGameStatus.IN_GAME_END)
            .Select(player => player.Avatar?.DisplayName ?? ""),
        .. Room.NamesAtResults,
    ];

    void ShowRoomCodeHolder(bool value) => mRoomCodeHolder.Active = value;

    void SetRoomCodeText(bool HideRoomCodeForcefully)
    {
        if (mRoomCodeHolder.Active)
        {
            // The mask keeps the length of the code, so a code of 6 characters becomes 6
            // asterisks.
            bool isHidden = Settings.HideRoomCode || HideRoomCodeForcefully;
            mGameCodeText.Show(isHidden ? new string('*', Room.Code.Length) : Room.Code);
        }
        mLock.Active = Settings.LockRoom;
    }

    /// <summary>Hides the room code at once, without waiting for the server's response.</summary>
    void OnSettingValueChangedByHost(bool isDefault, GameSettingOption updatedSetting, float updatedValue)
    {
        // The value is a float used as a switch: 0 means off. Turning it off forces nothing, so
        // the code stays masked until Settings.HideRoomCode is false too. The next Redraw drops
        // the forced state and follows the settings alone.
        if (updatedSetting == GameSettingOption.eHideRoomCode) SetRoomCodeText(HideRoomCodeForcefully: updatedValue != 0);
    }

    void CheckForSpectatorCount()
    {
        m_spectorCountHolder.Active = Room.SpectatorCount > 0;
        m_numberOfSpectatorCnt.Text = Room.SpectatorCount.ToString(CultureInfo.InvariantCulture);
        ShowOrHideSpectatorPanel();
    }

    void ShowOrHideSpectatorPanel()
    {
        // REPLAY_LOBBY doesn't count as LOBBY here, so spectators can't join during the replay
        // wait. A full room, for example 12 of 12, blocks them too.
        bool canJoin = Room.GameStatus == GameStatus.LOBBY && !Game.IsPublicEvent() && Room.Players.Count < Settings.MaxPlayers && !Settings.LockRoom;
        mSpectatorPanel.Active = canJoin && Game.GameData.GetMyPlayer() is { IsSpectator: true };
        mJoinAsPlayerButton.Interactable = canJoin;
    }

    void UpdateModeInLobbySprite()
    {
        // SQUID_ROYALE takes its picture from the first game of the flow. A missing or empty flow,
        // or another first game, gives the general picture; an unlisted mode gives none.
        srGameModeName.Sprite = Settings.Mode switch
        {
            GameMode.SQUID_ISLAND => GameModeSquidIsland,
            GameMode.COPS_N_ROBBERS => GameModeJailBreak,
            GameMode.HIDE_N_SEEK => GameModeHideSeek,
            GameMode.SQUID_ROYALE => Room.SquidGameFlow?.FirstOrDefault()?.Type switch
            {
                SquidGameType.TUG_OF_WAR => GameModeSRTugOfWar,
                SquidGameType.RED_LIGHT_GREEN_LIGHT => GameModeSRRLGL,
                SquidGameType.HONEYCOMB => GameModeSRHoneyComb,
                _ => GameModeSquidRoyale,
            },
            GameMode.MURDER_MYSTERY => GameModeNormal,
            GameMode.DEVIL_PLAYGROUND => GameModeDevilPlayGround,
            _ => null,
        };
        // Invariant casing keeps the title the same under each system culture, such as Turkish
        // with its dotted capital I.
        mModeTitle.Text = Game.GetMatchName(Settings.Mode).ToUpperInvariant();
    }

    void StartMatch() => QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(mStartButton.Node, AudioClipHandler.ClickDefault, AskAndStart);

    static void AskAndStart()
    {
        // Shows a message if the host can't pay.
        if (!RoomEntry.CheckFeeOrShowMessage(RoomEntry.Event)) return;
        string late = string.Join(", ", PlayersAtResults.Select(Label.Escape));
        // StartGame is passed as the callback of the question here, not called, so the request
        // isn't sent on this line. With nobody at the results, the joined text is empty and the
        // match is requested at once.
        if (late.Length > 0) EventCards.Ask(ScriptLocalization.Format("START_TOO_EARLY", late), Game.SFS.StartGame);
        else Game.SFS.StartGame();
    }

    void JoinAsPlayer() => QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(mJoinAsPlayerButton.Node, AudioClipHandler.ClickDefault, RoomEntry.JoinAsPlayer);
}
