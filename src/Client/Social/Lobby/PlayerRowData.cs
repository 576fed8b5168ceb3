using Protocol.Rooms;

namespace Client;

/// <summary>Somebody in my lobby, with what I know of him as a friend.</summary>
public sealed class PlayerRowData(Actor actor) : Data
{
    public Actor Player { get; } = actor;
    public VLUser? Friend { get; } = VLFriendManager.Instance.GetFriendDetails(VLConstants.ClientGameId, actor.PlayerIds()?.SEId ?? "");
}
