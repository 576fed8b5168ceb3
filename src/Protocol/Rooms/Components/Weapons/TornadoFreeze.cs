namespace Protocol.Rooms;

/// <summary>Tells whether the player is inside an enemy's tornado. They are slowed down, but can still walk.</summary>
public sealed class TornadoFreeze : Payload
{
    public bool IsFrozen;

    public TornadoFreeze()
    {
    }

    public TornadoFreeze(KeyValues sfsObj) => Read(sfsObj);

    /// <summary>The keys of this record.</summary>
    public static class Info
    {
        public const string IsFrozenKey = "if";
    }

    protected override void Walk(Fields fields) => fields.Bool(Info.IsFrozenKey, ref IsFrozen);
}
