namespace Protocol.Rooms;

/// <summary>Content of a position message: the actors that have moved, by their index.</summary>
public sealed class InlineDiffState
{
    public SortedList<sbyte, InlineActor> Actors = [];
}
