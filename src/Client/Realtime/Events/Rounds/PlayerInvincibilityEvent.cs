namespace Client;

/// <summary>A freed robber can be captured again.</summary>
public sealed class PlayerInvincibilityEvent : CoreEvent
{
    public string Id = "";
}
