namespace Protocol.Rooms;

/// <summary>The actors of a room that are asked for all the time.</summary>
public sealed class StateCache
{
    public Actor? GameActor;
    public Actor? MyPlayerActor;
    public Dictionary<string, Actor> AllPlayers = [];
}
