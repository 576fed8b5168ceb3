namespace Client;

/// <summary>The time is over in which a robber couldn't be captured or released, or in which a cop couldn't capture anybody.</summary>
public sealed class PlayerInvincibilityEvent : CoreEvent
{
    public string Id = "";
}
