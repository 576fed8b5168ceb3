namespace Protocol.Rooms;

/// <summary>A component that the client sends for its player, or for a bot that it runs.</summary>
public sealed class ActorComp
{
    public string Type = "";
    public string? Id;

    /// <summary>Actor id of the bot; null for the client's own player.</summary>
    public string? Ai;
    public CompData? Data;
}
