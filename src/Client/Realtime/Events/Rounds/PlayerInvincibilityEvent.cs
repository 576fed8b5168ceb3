namespace Client;

/// <summary>The pause after a capture or a release is over for a player. A robber can now be captured or released, and a cop can capture somebody.</summary>
public sealed class PlayerInvincibilityEvent : CoreEvent
{
    public string Id = "";
}
