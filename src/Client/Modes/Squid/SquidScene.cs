using Protocol.Rooms;

namespace Client;

/// <summary>A scene of the playground or the island: it follows the room from its first frame to the last.</summary>
public abstract class SquidScene : ClassicScene
{
    [Field] protected SRPeople mPeople = null!;

    public bool gameEnded { get; protected set; }

    protected override void OnEnabled()
    {
        gameManager.RaiseEvent += ListenToEvents;
        gameManager.OnGameEndResponse += OnGameEndResponseReceived;
    }

    protected override void OnDisabled()
    {
        gameManager.RaiseEvent -= ListenToEvents;
        gameManager.OnGameEndResponse -= OnGameEndResponseReceived;
        base.OnDisabled();
    }

    protected abstract void ListenToEvents(string name, CoreEvent? told);
    protected abstract void OnGameEndResponseReceived(GameEndResponse told);

    /// <summary>Whoever can't, since the match or the room has gone or the stage never came, is led away, and told why if it is bad news.</summary>
    protected bool CanBegin(bool isReady)
    {
        // nobody listened while the scene was loading
        if (!gameManager.SFS.IsConnectedToGameRoom()) MatchLine.OfferWayBack();
        else if (QZUIManager.Instance.LoadGameLobbyWhenMatchIsOver()) return false;
        else if (isReady && Room is not null) return true;
        else QZPopUpManager.Instance?.ShowDefaultAlertWithBackToGameOptionScreen(ScriptLocalization.Get("DISCONNECTED_FROM_GAME"));
        return false;
    }

    /// <summary>What concerns the figures alone.</summary>
    protected void ShowPeople(Game room, CoreEvent? told)
    {
        switch (told)
        {
            // the others stay as they are: a fall that is just shown must not be cut short
            case PlayerJoinedEvent: mPeople.AddMissing(room); break;
            case PlayerConnectedUpdatedEvent:
                foreach (var figure in gameManager.SRFigures()) figure.RedrawConnectionStatus();
                break;
            case VoteKickEndedEvent { KickedPlayerId.Length: > 0 } when gameManager.ProfileManager.iKickRemainingCount > 0:
                gameManager.ProfileManager.iKickRemainingCount--;
                break;
            case PlayerCustomDataUpdatedEvent changed: gameManager.GetSRPlayerController(changed.Id)?.SetSkinForOutPlayer(); break;
            case AnimationDataEvent { AnimationData: { Type: AnimationType.EMOTE } emote }:
                gameManager.GetClassicFigure(emote.PlayerId)?.ShowEmote($"{emote.ReactionEmojiId}", emote.PumbleType);
                break;
        }
    }
}
