using Protocol.Rooms;

namespace Client;

/// <summary>Dresses a figure anew when a player of the room changes his looks.</summary>
public sealed class AvatarActorUpdatedListener : ActorComUpdatedListener
{
    [Field] Skeleton PlayerSkeleton = null!;

    /// <summary>Whom the figure stands for; empty for whoever changed last.</summary>
    public string ActorId { get; set; } = "";

    protected override void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (e.CompUpdated.Type != Types.AVATAR || (ActorId != "" && e.actorId != ActorId) || e.Actor.Avatar() is not { } avatar) return;
        AvatarManager.Instance.SetPlayerSpineSkin(avatar, null, PlayerSkeleton);
        AvatarManager.Instance.SetSpineSkeletonColor(avatar, PlayerSkeleton);
    }
}
