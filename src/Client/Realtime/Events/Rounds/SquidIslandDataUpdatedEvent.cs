using Protocol.Rooms;

namespace Client;

/// <summary>A thing on the island was found.</summary>
public sealed class SquidIslandDataUpdatedEvent : CoreEvent
{
    public MapItem? Item;
}
