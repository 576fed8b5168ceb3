/*
 * Holds a figure's place and look, and compares by value, so two instances with the same four
 * numbers are equal. Walk serves both reading and writing.
 */
namespace Protocol.Rooms.Acs;

/// <summary>Position, animation and direction of a figure in a lobby or at a Pool Party.</summary>
public sealed class Position : Payload, IEquatable<Position>, IPlaced
{
    public int x;
    public int y;
    public int animationState;
    public int directionState;

    (int X, int Y) IPlaced.Place
    {
        get => (x, y);
        set => (x, y) = value;
    }

    public Position()
    {
    }

    public Position(KeyValues sfsObj) => Read(sfsObj);

    public bool Equals(Position? other) =>
        other is not null && x == other.x && y == other.y && animationState == other.animationState && directionState == other.directionState;

    public override bool Equals(object? obj) => Equals(obj as Position);
    /// <summary>
    /// Uses the same four fields as Equals. They can change, so an instance must not be altered
    /// while it is a key in a hash table.
    /// </summary>
    public override int GetHashCode() => HashCode.Combine(x, y, animationState, directionState);

    protected override void Walk(Fields fields)
    {
        fields.Int("x", ref x);
        fields.Int("y", ref y);
        fields.Int("as", ref animationState);
        fields.Int("ds", ref directionState);
    }
}
