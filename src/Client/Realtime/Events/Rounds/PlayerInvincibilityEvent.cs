namespace Client;

/// <summary>A player has become invincible, or vulnerable again.</summary>
public sealed class PlayerInvincibilityEvent : CoreEvent
{
    public string Id = "";
}
