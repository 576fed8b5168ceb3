using System.Collections;
using Protocol.Rooms;
using QZ.Core;
using Tarsel.Analytics;

namespace Client;

/// <summary>Runs the scene of a match in the mansion or the prison: from everybody's entrance to the way back to the lobby.</summary>
public sealed class GameSceneManager : ClassicScene
{
    const float kClears = 2;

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
        mMap.Map = (gameManager.GameData.Map == GameMap.PRISON ? GameMap.PRISON : GameMap.MANSION).ToString();
        if (AssetBundleManager.Instance.gameResourceBundleData?.GetResource(mMap.Map.ToLowerInvariant()) is { } parts)
            (mResources.mapAddress, mResources.soundAddress) = (parts.MapAddress, parts.SoundAddress);
        base.OnCreated();
    }

    protected override void OnDisabled()
    {
        UIManager.Instance.CloseScreen(ScreenId.GameEndStatsScreenId, false);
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
        // who has been there needs no telling that it is open now
        if (gameManager.GameData.Map == GameMap.PRISON) GamePromotionsManager.OnUnlockPopupDismiss();
        if (Room is { } room)
        {
            UIManager.Instance.PushBlackOverlayScreen(false, kClears);
            InitGame(room);
        }
        startCallDone = true;
        // nobody listened while the scene was loading
        if (!gameManager.SFS.IsConnectedToGameRoom()) MatchLine.OfferWayBack();
    }

    public void CloseAllCanvases() => m_Canvases.ForEach(canvas => canvas.Active = false);

    void InitGame(Game room)
    {
        mPeople.AddMissing(room);
        if (room.GameStatus == GameStatus.MATCH_INIT || Me is { IsSpectator: true }) UIManager.Instance.QueuePush(ScreenId.RoleRevealScreenId);
        else gameManager.PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
        ReInitGame();
        gameManager.SFS.SendToGameRoom(RoomSendCommands.GAME_INIT, new());
        GameDataAnalyticsHandler.Instance.SendMatchStartedEvents();
    }

    /// <summary>After a break or a lost word: all as the room has it now.</summary>
    public void ReInitGame()
    {
        if (Room is not { } room) return;
        QZ_InGameUIManager.HideInMapUI();
        mPeople.Redraw();
        if (Me is { IsDead: true } or { IsSpectator: true }) mPeople.OpenMyEyes();
        mAlarm.Redraw();
        MatchTasks.Refresh?.Invoke();
        mNews.OnStatus(room);
        // a whole meeting may have been held without him
        gameManager.LetMeGoOn();
        // last, as a status may bring everybody to his place
        HiddenManager.Instance?.Redraw(room);
        VentManager.Instance?.Redraw(room);
    }
}
