using System.Collections;
using Protocol.Rooms;
using QZ.Core;
using Tarsel.Analytics;

namespace Client;

/// <summary>Runs the scene of a hidden-role match: loads the map, creates the players and keeps everything up to date with the room.</summary>
public sealed class GameSceneManager : ClassicScene
{
    const float kOverlayTime = 2;

    [Field] MapView mMap = null!;
    [Field] MatchPeople mPeople = null!;
    [Field] SabotageAlarm mAlarm = null!;
    [Field] GameResourceLoader mResources = null!;
    [Field] MatchNews mNews = null!;
    [Field] List<Node> m_Canvases = [];

    public static GameSceneManager? Instance { get; private set; }

    public MatchPeople People => mPeople;
    public SabotageAlarm Alarm => mAlarm;

    protected override void OnCreated()
    {
        Instance = this;
        // If the room's settings name no map, the match is in the mansion.
        mMap.Map = (gameManager.GameData.Map == GameMap.PRISON ? GameMap.PRISON : GameMap.MANSION).ToString();
        if (AssetBundleManager.Instance.gameResourceBundleData?.GetResource(mMap.Map.ToLowerInvariant()) is { } parts)
        {
            mResources.mapAddress = parts.MapAddress;
            mResources.soundAddress = parts.SoundAddress;
        }
        base.OnCreated();
    }

    protected override void OnDisabled()
    {
        UIManager.Instance.CloseScreen(ScreenId.GameEndStatsScreenId, playAnimation: false);
        base.OnDisabled();
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override IEnumerator Begin()
    {
        UIManager.Instance.PopLoadingScreen();
        yield return Wait.Until(() => mResources.HasInstantiatedResources && MapThings.Layout != null);
        if (QZUIManager.Instance.LoadGameLobbyWhenMatchIsOver()) yield break;
        mResources.soundObject!.Get<MapSounds>()!.Make(MapThings.Layout!);
        // Players who have been in the prison don't need the popup that announces it.
        if (gameManager.GameData.Map == GameMap.PRISON) GamePromotionsManager.OnUnlockPopupDismiss();
        if (Room is { } room)
        {
            // Shows nothing, but closes any loading screen that is still open after this time.
            UIManager.Instance.PushBlackOverlayScreen(value: false, duration: kOverlayTime);
            InitGame(room);
        }
        startCallDone = true;
        // The connection may have been lost while the scene was loading.
        if (!gameManager.SFS.IsConnectedToGameRoom()) MatchLine.OfferRejoin();
    }

    public void CloseAllCanvases() => m_Canvases.ForEach(canvas => canvas.Active = false);

    void InitGame(Game room)
    {
        mPeople.AddMissing(room);
        // Spectators see this screen even if they come late. It tells them that they only watch.
        if (room.GameStatus == GameStatus.MATCH_INIT || Me is { IsSpectator: true }) UIManager.Instance.QueuePush(ScreenId.RoleRevealScreenId);
        else gameManager.PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
        ReInitGame();
        gameManager.SFS.SendToGameRoom(RoomSendCommands.GAME_INIT, new());
        GameDataAnalyticsHandler.Instance.SendMatchStartedEvents();
    }

    /// <summary>Brings the whole scene up to date with the room.</summary>
    public void ReInitGame()
    {
        if (Room is not { } room) return;
        QZ_InGameUIManager.HideInMapUI();
        mPeople.Redraw();
        if (Me is { IsDead: true } or { IsSpectator: true }) mPeople.SeeThroughWalls();
        mAlarm.Redraw();
        MatchTasks.Refresh?.Invoke();
        mNews.OnStatus(room);
        // The player may have missed the end of a meeting, and must be able to walk again.
        gameManager.LetMeGoOn();
        // Hiding places and vents come last, since OnStatus may take the player out of them.
        HiddenManager.Instance?.Redraw(room);
        VentManager.Instance?.Redraw(room);
    }
}
