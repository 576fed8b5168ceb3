namespace Protocol.Rooms;

/// <summary>A component payload that names each of its fields once, for reading and for writing.</summary>
public abstract class Payload : CompData
{
    public KeyValues ToSFS()
    {
        var sfsObj = new KeyValues(8);
        Walk(new Fields(sfsObj, isWriting: true));
        return sfsObj;
    }

    protected void Read(KeyValues sfsObj) => Walk(new Fields(sfsObj, isWriting: false));

    protected abstract void Walk(Fields fields);
}
