using System.Collections;
using Protocol.Rooms;
using Tarsel.Analytics;

namespace Client;

/// <summary>The scene of a match that began in the classic lobby: bare when it opens, silent when it closes.</summary>
public abstract class ClassicScene : Component
{
    protected const float kOverlay = 5;

    protected readonly GameManager gameManager = GameManager.GetInstance();

    /// <summary>Everybody stands where the match begins.</summary>
    public bool startCallDone { get; protected set; }

    protected Game? Room => gameManager.GameData.Game;
    protected Player? Me => gameManager.GameData.GetMyPlayer();

    protected override void OnCreated()
    {
        gameManager.GameObjectData.reset();
        // the sounds of a map begin when it comes into view, also for who comes back into the midst of a match
        gameManager.PlayerCanvasMode = PlayerCanvasMode.eLobby;
        gameManager.ProfileManager.IsAbandoned = true;
        QZPopUpManager.Instance?.HideCurrentActivePopUp(true);
        UIManager.Instance.PushBlackOverlayScreen(true, kOverlay);
    }

    protected override void OnFirstFrame() => Run(Begin());

    protected override void OnDisabled()
    {
        // whoever leaves while it is up must not take it home
        UIManager.Instance.CloseScreenById(ScreenId.RoleRevealScreenId.name);
        gameManager.StopAllMapRelatedSounds();
        QZGameAnalyticsDataHandler.ClearInstance();
    }

    protected abstract IEnumerator Begin();

    /// <summary>Nothing that belongs to the match itself is news any more.</summary>
    public static bool ISShowingGameEndScreen() => UIManager.Instance.GetScreen<PopUp>(ScreenId.GameEndScreenId) is { Node.IsActive: true };

    /// <summary>What he has left open would lie below the results and follow him home.</summary>
    internal static void ClearForResults()
    {
        QZ_DefaultAlertDialog.Close(MatchQuitting.kQuestion);
        UIManager.Instance.CloseScreen(ScreenId.SettingScreen, false);
        QZPopUpManager.Instance?.HideChatScreen(false);
    }

    /// <summary>Out of the match and its room, to the ways to play.</summary>
    public void QuitToOnline()
    {
        gameManager.PlayerCanvasMode = PlayerCanvasMode.eGameOptionsMenu;
        QZUIManager.Instance.GoHome(new ScreenNavigationArgs(true, ScreenId.GameOptionScreenId) { shouldLeaveGameLobby = true });
    }

    /// <summary>Back to the others with whom the room began.</summary>
    public static void QuitToLobby() => QZUIManager.Instance.LoadGameLobby(false, true);

    /// <summary>Another scene of the same match.</summary>
    public void LoadScene(string scene)
    {
        gameManager.GameObjectData.reset();
        QZUIManager.Instance.LoadScene(scene, null);
    }
}
