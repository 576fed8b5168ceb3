using Protocol.Rooms;

namespace Client;

/// <summary>An item on the island has been collected.</summary>
public sealed class SquidIslandDataUpdatedEvent : CoreEvent
{
    public MapItem? Item;
}
