using Protocol.Rooms;

namespace Client;

/// <summary>The list of spectators has been received.</summary>
public sealed class SpectatorsListEvent : CoreEvent
{
    public List<Player>? Spectators;
}
