using Protocol.Rooms;
using Tarsel.Analytics;

namespace Client;

/// <summary>Leads through a party: the squads, then for each game its name, its rules, the game itself and the points.</summary>
public sealed class MiniGameStateManager : GameStateActorListener
{
    string sLastStatus = "", mArena = "";

    public static MiniGameStateManager? Instance { get; private set; }

    static bool IsReady => DPGGameManager.Instance is { startCallDone: true };

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (IsReady && e.CompUpdated is { Type: Types.STATUS, Id: Ids.DPG_STATUS, Data: Status status } && status.CurrentStatus != sLastStatus)
            Show(status.CurrentStatus, isLive: true);
    }

    /// <summary>For who has just got his scene, comes to watch or was away: all that later stages need, then what runs now.</summary>
    public void InitUIAsPerCurrentDpgGameStatus()
    {
        if (!IsReady || PartyRoom.PartyStatus is not { Length: > 0 } status) return;
        SetUpArena(isNew: mArena != PartyRoom.GameId);
        if (status is not (Statuses.DPG_SQUAD_REVEAL or Statuses.DPG_MINIGAME_REVEAL)) InitailizeScoreAndPlayerHUD();
        if (status != sLastStatus) Show(status, isLive: false);
        PartyStage.Current?.InitUIAsPerCurrentMiniGameStatus();
    }

    void Show(string status, bool isLive)
    {
        sLastStatus = status;
        switch (status)
        {
            case Statuses.DPG_SQUAD_REVEAL: PushReveal(); break;
            case Statuses.DPG_MINIGAME_REVEAL:
                UIManager.Instance.CloseScreen(ScreenId.DPGSquadScoreScreenId, false);
                SetUpArena(isNew: true);
                PushReveal();
                LogScreen("Reveal_Screen");
                break;
            case Statuses.DPG_MINIGAME_FTUE:
                InitailizeScoreAndPlayerHUD();
                PushReveal();
                LogScreen("FTUE_Screen");
                break;
            case Statuses.DPG_MINIGAME_READY_TO_GO:
                // who knows the game has been shown no rules
                InitailizeScoreAndPlayerHUD();
                HideRoleRevealScreen();
                PartyStage.Current?.ReadyToGo();
                RoundPopUpScreen.Announce(QZ_UI_Screen_Strings.START, 0.6f, 1);
                break;
            case Statuses.DPG_IN_MINIGAME:
                HideRoleRevealScreen();
                // who comes back in the middle has seen no reveal, after which the keys belong to the game
                GameManager.GetInstance().PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
                QZ_GameEventHandler.Instance().TriggerOnGameStateChanged(SubState.InGame);
                break;
            case Statuses.DPG_SCORE_UPDATE when isLive: PartyMessages.ShowGameTransitionMessage(); break;
            case Statuses.DPG_SCORE_UPDATE_DELAY:
                PartyRoom.MyFigure?.RippleAnimation(true);
                if (!UIManager.Instance.IsOpen(ScreenId.DefaultAlertDialogId)) UIManager.Instance.QueuePush(ScreenId.DPGSquadScoreScreenId);
                break;
            case Statuses.DPG_GAME_END:
                PartyRoom.MyFigure?.SetCanEmote(false);
                FLTeamScoreManager.Instance?.ShowOrHideScoreHUD(false);
                // Nobody tells the end a second time.
                if (!isLive) DPGGameManager.Instance?.ShowGameEnd();
                break;
        }
    }

    static void PushReveal()
    {
        if (UIManager.Instance.IsOpen(ScreenId.RoleRevealScreenId) || UIManager.Instance.IsOpen(ScreenId.DefaultAlertDialogId)) return;
        UIManager.Instance.QueuePush(ScreenId.RoleRevealScreenId);
    }

    void SetUpArena(bool isNew)
    {
        if (!isNew) return;
        mArena = PartyRoom.GameId;
        DPGAssetsManager.Instance?.InitGameMode();
        PartyMessages.BeginAnew();
        SquadPlayerStatusManager.Instance?.HidePoints();
        // Somebody may have left after the last round was counted.
        DPGGameManager.Instance?.RemoveLeftPlayers();
        ReSetPlayerPos();
    }

    /// <summary>Everybody at the start of the game that comes.</summary>
    public static void ReSetPlayerPos()
    {
        foreach (var figure in PartyRoom.Figures)
        {
            if (figure.Player is not { } player) continue;
            figure.SpawnAt(DPGGameManager.GetPlayerSpawnPositionFor(player), false);
            // round the coins everybody is named, in a crowd only my squad
            figure.ShowOrHideName(true);
        }
    }

    public static void InitailizeScoreAndPlayerHUD()
    {
        SquadPlayerStatusManager.Instance?.InitSquadPlayer();
        FLTeamScoreManager.Instance?.InitScore();
        FLTeamScoreManager.Instance?.SetScoreMultiplierInfo();
    }

    static void HideRoleRevealScreen() => UIManager.Instance.GetScreen<PlayerRoleInfoUI>(ScreenId.RoleRevealScreenId)?.CloseUI(GameStatus.NONE);

    static void LogScreen(string location) => QZGameAnalyticsDataHandler.LogUIScreenEvent(PartyRoom.GameId, location);
}
