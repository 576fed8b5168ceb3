namespace Protocol.Rooms;

/// <summary>Names of party members who are still at the results of the last match and may return to the lobby.</summary>
public sealed class MayFollow : Payload
{
    public List<string> names = [];

    public MayFollow()
    {
    }

    public MayFollow(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Texts("n", ref names);
}
