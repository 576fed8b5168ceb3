using Protocol.Rooms;
using Tarsel.Analytics;

namespace Client;

/// <summary>
/// Shows the parts of a Pool Party match, as the room reports them: first the squads, then for each game its name, its rules, the game itself and the scores.
/// </summary>
public sealed class MiniGameStateManager : GameStateActorListener
{
    string sLastStatus = "", mArenaGameId = "";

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

    /// <summary>Sets up arena and HUD for the current status. Called when the scene is ready, and when the room has sent its whole state again.</summary>
    public void InitUIAsPerCurrentDpgGameStatus()
    {
        if (!IsReady || PartyRoom.PartyStatus is not { Length: > 0 } status) return;
        if (mArenaGameId != PartyRoom.GameId) SetUpArena();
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
                UIManager.Instance.CloseScreen(ScreenId.DPGSquadScoreScreenId, playAnimation: false);
                SetUpArena();
                PushReveal();
                LogScreen("Reveal_Screen");
                break;
            case Statuses.DPG_MINIGAME_FTUE:
                InitailizeScoreAndPlayerHUD();
                PushReveal();
                LogScreen("FTUE_Screen");
                break;
            case Statuses.DPG_MINIGAME_READY_TO_GO:
                // The server skips the rules if all players know the game, so the HUD may not be there yet.
                InitailizeScoreAndPlayerHUD();
                HideRoleRevealScreen();
                PartyStage.Current?.ReadyToGo();
                RoundPopUpScreen.Announce(QZ_UI_Screen_Strings.START, after: 0.6f, stays: 1);
                break;
            case Statuses.DPG_IN_MINIGAME:
                HideRoleRevealScreen();
                // Usually the reveal does this when it closes, but players who join in the middle haven't seen it.
                GameManager.GetInstance().PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
                QZ_GameEventHandler.Instance().TriggerOnGameStateChanged(SubState.InGame);
                break;
            case Statuses.DPG_SCORE_UPDATE when isLive: PartyMessages.ShowGameTransitionMessage(); break;
            case Statuses.DPG_SCORE_UPDATE_DELAY:
                PartyRoom.MyFigure?.RippleAnimation(animate: true);
                if (!UIManager.Instance.IsOpen(ScreenId.DefaultAlertDialogId)) UIManager.Instance.QueuePush(ScreenId.DPGSquadScoreScreenId);
                break;
            case Statuses.DPG_GAME_END:
                PartyRoom.MyFigure?.SetCanEmote(false);
                FLTeamScoreManager.Instance?.ShowOrHideScoreHUD(show: false);
                // The event that shows the results has passed if the player joins after the end.
                if (!isLive) DPGGameManager.Instance?.ShowGameEnd();
                break;
        }
    }

    static void PushReveal()
    {
        // If the reveal is open already, it follows the status by itself. An open alert must stay in front.
        if (UIManager.Instance.IsOpen(ScreenId.RoleRevealScreenId) || UIManager.Instance.IsOpen(ScreenId.DefaultAlertDialogId)) return;
        UIManager.Instance.QueuePush(ScreenId.RoleRevealScreenId);
    }

    void SetUpArena()
    {
        mArenaGameId = PartyRoom.GameId;
        DPGAssetsManager.Instance?.InitGameMode();
        PartyMessages.BeginAnew();
        SquadPlayerStatusManager.Instance?.HidePoints();
        // Players may have left after the last round.
        DPGGameManager.Instance?.RemoveLeftPlayers();
        ReSetPlayerPos();
    }

    /// <summary>Moves all figures to their spawn points in the current game.</summary>
    public static void ReSetPlayerPos()
    {
        foreach (var figure in PartyRoom.Figures)
        {
            if (figure.Player is not { } player) continue;
            figure.SpawnAt(DPGGameManager.GetPlayerSpawnPositionFor(player), withAnimation: false);
            // Which names are shown depends on the game.
            figure.ShowOrHideName(show: true);
        }
    }

    public static void InitailizeScoreAndPlayerHUD()
    {
        SquadPlayerStatusManager.Instance?.InitSquadPlayer();
        FLTeamScoreManager.Instance?.InitScore();
        FLTeamScoreManager.Instance?.SetScoreMultiplierInfo();
    }

    // A GameStatus exists only in classic rooms, so there is none to pass on.
    static void HideRoleRevealScreen() => UIManager.Instance.GetScreen<PlayerRoleInfoUI>(ScreenId.RoleRevealScreenId)?.CloseUI(GameStatus.NONE);

    static void LogScreen(string location) => QZGameAnalyticsDataHandler.LogUIScreenEvent(PartyRoom.GameId, location);
}
