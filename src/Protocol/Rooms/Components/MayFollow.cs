namespace Protocol.Rooms;

/// <summary>Friends who still read the results of the last match, and may come back into the lobby.</summary>
public sealed class MayFollow : Payload
{
    public List<string> names = [];

    public MayFollow()
    {
    }

    public MayFollow(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Texts("n", ref names);
}
