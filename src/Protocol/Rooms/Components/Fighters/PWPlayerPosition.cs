namespace Protocol.Rooms;

/// <summary>Position and speed of a fighter, in thousandths of a unit, and the direction in which the figure faces.</summary>
public sealed class PWPlayerPosition : Payload, IEquatable<PWPlayerPosition>, IPlaced
{
    public int x;
    public int y;

    /// <summary>True if the figure faces right.</summary>
    public bool ifr;
    public int playerSpeed;

    (int X, int Y) IPlaced.Place
    {
        get => (x, y);
        set => (x, y) = value;
    }

    public PWPlayerPosition()
    {
    }

    public PWPlayerPosition(KeyValues sfsObj) => Read(sfsObj);

    public bool Equals(PWPlayerPosition? other) =>
        other is not null && x == other.x && y == other.y && ifr == other.ifr && playerSpeed == other.playerSpeed;

    public override bool Equals(object? obj) => Equals(obj as PWPlayerPosition);
    public override int GetHashCode() => HashCode.Combine(x, y, ifr, playerSpeed);
    public override string ToString() => $"x: {x}, y: {y}, ifr: {ifr}, playerSpeed: {playerSpeed}";

    protected override void Walk(Fields fields)
    {
        fields.Int("x", ref x);
        fields.Int("y", ref y);
        fields.Bool("ifr", ref ifr);
        fields.Int("pspd", ref playerSpeed);
    }
}
