namespace Protocol.Rooms;

/// <summary>The weapon that a player is holding, and its slot.</summary>
public sealed class CurrentWeapon : Payload
{
    public string Id = "";
    public int Slot;

    public CurrentWeapon()
    {
    }

    public CurrentWeapon(KeyValues sfsObj) => Read(sfsObj);

    public CurrentWeapon(string id, int slot)
    {
        Id = id;
        Slot = slot;
    }

    /// <summary>The keys of this record.</summary>
    public static class Info
    {
        public const string IdKey = "wpid";

        /// <summary>Key of the slot, despite the name.</summary>
        public const string TypeKey = "ty";
    }

    protected override void Walk(Fields fields)
    {
        fields.Text(Info.IdKey, ref Id);
        fields.Int(Info.TypeKey, ref Slot);
    }
}
