namespace Client;

/// <summary>A player changed his looks.</summary>
public sealed class PlayerAvatarUpdatedEvent : CoreEvent
{
    public string Id = "";
}
