namespace Protocol.Rooms;

/// <summary>Components of one actor that have moved, by their index.</summary>
public sealed class InlineActor
{
    public SortedList<sbyte, Comp> Comps = [];
}
