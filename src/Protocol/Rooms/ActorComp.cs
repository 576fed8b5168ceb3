namespace Protocol.Rooms;

/// <summary>A component of a bot that this client plays.</summary>
public sealed class ActorComp
{
    public string Type = "";
    public string? Id;

    /// <summary>The bot's actor id.</summary>
    public string? Ai;
    public CompData? Data;
}
