namespace Protocol.Rooms;

/// <summary>The moved components of one actor, by their small number.</summary>
public sealed class InlineActor
{
    public SortedList<sbyte, Comp> Comps = [];
}
