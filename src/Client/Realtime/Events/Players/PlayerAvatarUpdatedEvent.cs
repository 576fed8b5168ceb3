namespace Client;

/// <summary>A player's avatar has changed.</summary>
public sealed class PlayerAvatarUpdatedEvent : CoreEvent
{
    public string Id = "";
}
