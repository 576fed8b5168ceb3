namespace Protocol.Rooms;

/// <summary>Charge of the super weapon.</summary>
public sealed class SuperWeaponProgress : Payload
{
    public string Id = "";
    public float RequiredPower;
    public float CurrentPower;

    public SuperWeaponProgress()
    {
    }

    public SuperWeaponProgress(KeyValues sfsObj) => Read(sfsObj);

    public SuperWeaponProgress(string id, float requiredPower)
    {
        Id = id;
        RequiredPower = requiredPower;
    }

    /// <summary>Charge as a share. From 1 on, the super weapon can be used.</summary>
    public float PowerFillPercent => CurrentPower / RequiredPower;

    public void UpdateCurrentPower(float value) => CurrentPower = value;

    /// <summary>The keys of this record.</summary>
    public static class Info
    {
        public const string CurrentPowerKey = "cp";
        public const string RequiredPowerKey = "rp";
        public const string IdKey = "wpid";
    }

    protected override void Walk(Fields fields)
    {
        fields.Text(Info.IdKey, ref Id);
        fields.Float(Info.RequiredPowerKey, ref RequiredPower);
        fields.Float(Info.CurrentPowerKey, ref CurrentPower);
    }
}
