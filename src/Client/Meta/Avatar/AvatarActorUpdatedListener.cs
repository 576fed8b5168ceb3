using Protocol.Rooms;

namespace Client;

/// <summary>Dresses a figure again when the avatar of a player in an actor-component room has changed.</summary>
public sealed class AvatarActorUpdatedListener : ActorComUpdatedListener
{
    [Field] Skeleton PlayerSkeleton = null!;

    /// <summary>Id of the player whom the figure shows. If empty, the figure takes the look of whichever player has changed last.</summary>
    public string ActorId { get; set; } = "";

    protected override void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (e.CompUpdated.Type != Types.AVATAR || e.Actor.Avatar() is not { } avatar) return;
        if (ActorId != "" && e.actorId != ActorId) return;
        AvatarManager.Instance.SetPlayerSpineSkin(avatar, screenFigure: null, PlayerSkeleton);
        AvatarManager.Instance.SetSpineSkeletonColor(avatar, PlayerSkeleton);
    }
}
