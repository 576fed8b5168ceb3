namespace Protocol.Rooms;

/// <summary>Tells whether a player stands in a damaging area, and who has created it. Our server doesn't send it.</summary>
public sealed class Poison : Payload
{
    public bool IsInside;
    public string KillerId = "";

    public Poison()
    {
    }

    public Poison(KeyValues sfsObj) => Read(sfsObj);

    public Poison(bool isInside, string killerId)
    {
        IsInside = isInside;
        KillerId = killerId;
    }

    /// <summary>The keys of this record.</summary>
    public static class Info
    {
        public const string IsInside_Key = "ip";
        public const string KillerId_Key = "ki";
    }

    protected override void Walk(Fields fields)
    {
        fields.Bool(Info.IsInside_Key, ref IsInside);
        fields.Text(Info.KillerId_Key, ref KillerId);
    }
}
