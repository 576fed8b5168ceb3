namespace Protocol.Rooms;

/// <summary>Actors of a room that are looked up often.</summary>
public sealed class StateCache
{
    public Actor? GameActor;
    public Actor? MyPlayerActor;
    public Dictionary<string, Actor> AllPlayers = [];
}
