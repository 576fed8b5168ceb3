namespace Protocol.Rooms;

/// <summary>The moved actors of one position message, by their small number.</summary>
public sealed class InlineDiffState
{
    public SortedList<sbyte, InlineActor> Actors = [];
}
