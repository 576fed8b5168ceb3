using System.Collections;
using Protocol.Rooms;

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
        gameManager.ProfileManager.IsAbandoned = true;
        QZPopUpManager.Instance?.HideCurrentActivePopUp(true);
        UIManager.Instance.PushBlackOverlayScreen(true, kOverlay);
    }

    protected override void OnFirstFrame() => Run(Begin());

    protected override void OnDisabled() => gameManager.StopAllMapRelatedSounds();

    protected abstract IEnumerator Begin();
}
