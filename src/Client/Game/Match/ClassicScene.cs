using System.Collections;
using Protocol.Rooms;
using Tarsel.Analytics;

namespace Client;

/// <summary>Base class for the match scenes of classic rooms. Closes what the lobby has left open, and stops the map's sounds at the end.</summary>
public abstract class ClassicScene : Component
{
    /// <summary>Seconds after which the black overlay disappears, even if the scene hasn't begun.</summary>
    protected const float kMaxOverlayTime = 5;

    protected readonly GameManager gameManager = GameManager.GetInstance();

    /// <summary>True once the scene is set up and the players are in place.</summary>
    public bool startCallDone { get; protected set; }

    protected Game? Room => gameManager.GameData.Game;
    protected Player? Me => gameManager.GameData.GetMyPlayer();

    protected override void OnCreated()
    {
        gameManager.GameObjectData.reset();
        // Resets the value, since the map's sounds only start when it changes to eInGameMap. That must also happen after a rejoin.
        gameManager.PlayerCanvasMode = PlayerCanvasMode.eLobby;
        // Despite its name, this flag is true during a match.
        gameManager.ProfileManager.IsAbandoned = true;
        QZPopUpManager.Instance?.HideCurrentActivePopUp(hideStore: true);
        UIManager.Instance.PushBlackOverlayScreen(value: true, duration: kMaxOverlayTime);
    }

    protected override void OnFirstFrame() => Run(Begin());

    protected override void OnDisabled()
    {
        // A role reveal that is still open would follow the player home.
        UIManager.Instance.CloseScreenById(ScreenId.RoleRevealScreenId.name);
        gameManager.StopAllMapRelatedSounds();
        QZGameAnalyticsDataHandler.ClearInstance();
    }

    protected abstract IEnumerator Begin();

    /// <summary>True while the screen with the winners of the match is open.</summary>
    public static bool ISShowingGameEndScreen() => UIManager.Instance.GetScreen<PopUp>(ScreenId.GameEndScreenId) is { Node.IsActive: true };

    /// <summary>Closes the quit question, the settings and the chat, which would otherwise stay open below the results.</summary>
    internal static void ClearForResults()
    {
        QZ_DefaultAlertDialog.Close(MatchQuitting.kQuestion);
        UIManager.Instance.CloseScreen(ScreenId.SettingScreen, playAnimation: false);
        QZPopUpManager.Instance?.HideChatScreen(anim: false);
    }

    /// <summary>Leaves the match and its room, and opens the home screen.</summary>
    public void QuitToOnline()
    {
        gameManager.PlayerCanvasMode = PlayerCanvasMode.eGameOptionsMenu;
        QZUIManager.Instance.GoHome(new ScreenNavigationArgs(showLoadingAnim: true, ScreenId.GameOptionScreenId) { shouldLeaveGameLobby = true });
    }

    /// <summary>Returns to the lobby of the room.</summary>
    public static void QuitToLobby() => QZUIManager.Instance.LoadGameLobby(isRejoin: false, hideLoading: true);

    /// <summary>Loads another scene of the same match.</summary>
    public void LoadScene(string scene)
    {
        gameManager.GameObjectData.reset();
        QZUIManager.Instance.LoadScene(scene, popUpId: null);
    }
}
