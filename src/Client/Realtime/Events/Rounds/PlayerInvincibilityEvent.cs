namespace Client;

/// <summary>A player can't be hurt for a while, or can again.</summary>
public sealed class PlayerInvincibilityEvent : CoreEvent
{
    public string Id = "";
}
