namespace Protocol.Rooms;

/// <summary>Free-form data, such as a player's statistics at the end of a match.</summary>
public sealed class CustomData(KeyValues sfsObj) : CompData
{
    public KeyValues sfsObj = sfsObj;

    public KeyValues ToSFS() => sfsObj;
}
