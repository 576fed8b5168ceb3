namespace Protocol.Rooms;

/// <summary>Base class for component data that lists its fields only once, for both reading and writing.</summary>
public abstract class Payload : CompData
{
    public KeyValues ToSFS()
    {
        var sfsObj = new KeyValues(capacity: 8);
        Walk(new Fields(sfsObj, isWriting: true));
        return sfsObj;
    }

    protected void Read(KeyValues sfsObj) => Walk(new Fields(sfsObj, isWriting: false));

    /// <summary>Passes each field with its key to <paramref name="fields"/>, which reads or writes it.</summary>
    protected abstract void Walk(Fields fields);
}
