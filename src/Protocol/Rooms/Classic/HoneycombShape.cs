namespace Protocol.Rooms;

/// <summary>The shape to be carved out of the honeycomb.</summary>
public enum HoneycombShape : byte
{
    NONE,
    CIRCLE,
    TRIANGLE,
    STAR,
    UMBRELLA,
}
