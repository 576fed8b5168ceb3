namespace Protocol.Rooms;

/// <summary>Ammo that is left in a weapon.</summary>
public sealed class Ammo : Payload
{
    public int CurrentAmmo;
    public int MaxAmmo;

    public Ammo()
    {
    }

    public Ammo(KeyValues sfsObj) => Read(sfsObj);

    public Ammo(int current, int max)
    {
        CurrentAmmo = current;
        MaxAmmo = max;
    }

    /// <summary>Share of the ammo that is left, from 0 to 1.</summary>
    public float AmmoPercent => MaxAmmo < 1 ? 0 : (float)CurrentAmmo / MaxAmmo;

    public bool IsEmpty() => CurrentAmmo < 1;
    public bool IsFull() => MaxAmmo >= 1 && CurrentAmmo >= MaxAmmo;

    /// <summary>The keys of this record.</summary>
    public static class Info
    {
        public const string CurrentAmmoKey = "ca";
        public const string MaxAmmoKey = "ma";
    }

    protected override void Walk(Fields fields)
    {
        fields.Int(Info.CurrentAmmoKey, ref CurrentAmmo);
        fields.Int(Info.MaxAmmoKey, ref MaxAmmo);
    }
}
