namespace Protocol.Rooms;

/// <summary>Anything the server tells beside the known records.</summary>
public sealed class CustomData(KeyValues sfsObj) : CompData
{
    public KeyValues sfsObj = sfsObj;

    public KeyValues ToSFS() => sfsObj;
}
