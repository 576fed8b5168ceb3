using Protocol.Rooms;

namespace Client;

/// <summary>Who is watching the room.</summary>
public sealed class SpectatorsListEvent : CoreEvent
{
    public List<Player>? Spectators;
}
