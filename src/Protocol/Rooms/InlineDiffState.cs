namespace Protocol.Rooms;

/// <summary>The moved actors of one position message, by their small number.</summary>
public sealed class InlineDiffState
{
    public SortedDictionary<sbyte, InlineActor> Actors = [];
}
