namespace Protocol.Rooms;

/// <summary>The components of one actor that have changed, by their index.</summary>
public sealed class InlineActor
{
    public SortedList<sbyte, Comp> Comps = [];
}
