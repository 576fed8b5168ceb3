/*
 * Carries two integers under the keys x and y, where 1500 stands for 1.5. Vectors are converted
 * through Thousandths before they are stored, and two instances with the same numbers are equal.
 */
using System.Numerics;

namespace Protocol.Rooms;

/// <summary>A direction or position in thousandths.</summary>
public sealed class SFSVect2 : Payload, IEquatable<SFSVect2>
{
    public int x;
    public int y;

    public SFSVect2()
    {
    }

    public SFSVect2(KeyValues sfsObj) => Read(sfsObj);

    public SFSVect2(int x, int y)
    {
        this.x = x;
        this.y = y;
    }

    public SFSVect2(Vector2 vector) : this(Thousandths.From(vector.X), Thousandths.From(vector.Y))
    {
    }

    /// <summary>Unused. Takes only two of the rotation's four numbers.</summary>
    public SFSVect2(Quaternion rotation) : this(Thousandths.From(rotation.X), Thousandths.From(rotation.Y))
    {
    }

    /// <summary>
    /// Compares the stored integers, so no tolerance is needed. The == operator isn't overloaded
    /// and still compares references.
    /// </summary>
    public bool Equals(SFSVect2? other) => other is not null && x == other.x && y == other.y;
    public override bool Equals(object? obj) => Equals(obj as SFSVect2);
    /// <summary>
    /// Depends on mutable fields: don't change x or y while the object is a key in a hash table.
    /// </summary>
    public override int GetHashCode() => HashCode.Combine(x, y);
    public override string ToString() => $"x: {x}, y: {y}";

    protected override void Walk(Fields fields)
    {
        fields.Int("x", ref x);
        fields.Int("y", ref y);
    }
}
