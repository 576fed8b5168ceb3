using Protocol.Rooms;

namespace Client;

/// <summary>Base class for the scenes of the playground and the island, which follow the events of the room.</summary>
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

    protected abstract void ListenToEvents(string name, CoreEvent? gameEvent);
    protected abstract void OnGameEndResponseReceived(GameEndResponse response);

    /// <summary>Whether the scene can begin. If not, offers to rejoin, leads back to the lobby, or shows an error.</summary>
    protected bool CheckStartOrLeave(bool isReady)
    {
        // The connection may have been lost while the scene was loading.
        if (!gameManager.SFS.IsConnectedToGameRoom())
        {
            MatchLine.OfferRejoin();
            return false;
        }
        if (QZUIManager.Instance.LoadGameLobbyWhenMatchIsOver()) return false;
        if (isReady && Room is not null) return true;
        QZPopUpManager.Instance?.ShowDefaultAlertWithBackToGameOptionScreen(ScriptLocalization.Get("DISCONNECTED_FROM_GAME"));
        return false;
    }

    /// <summary>Handles the events that the playground and the island treat alike: those that change figures, and successful votes to kick a player.</summary>
    protected void HandleSharedEvent(Game room, CoreEvent? gameEvent)
    {
        switch (gameEvent)
        {
            // The other figures stay as they are, so that no animation is cut short.
            case PlayerJoinedEvent: mPeople.AddMissing(room); break;
            case PlayerConnectedUpdatedEvent:
                foreach (var figure in gameManager.SRFigures()) figure.RedrawConnectionStatus();
                break;
            case VoteKickEndedEvent { KickedPlayerId.Length: > 0 } when gameManager.ProfileManager.iKickRemainingCount > 0:
                gameManager.ProfileManager.iKickRemainingCount--;
                break;
            // The data says whether the player has failed the round.
            case PlayerCustomDataUpdatedEvent changed: gameManager.GetSRPlayerController(changed.Id)?.SetSkinForOutPlayer(); break;
            case AnimationDataEvent { AnimationData: { Type: AnimationType.EMOTE } emote }:
                gameManager.GetClassicFigure(emote.PlayerId)?.ShowEmote($"{emote.ReactionEmojiId}", emote.PumbleType);
                break;
        }
    }
}
