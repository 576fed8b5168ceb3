using Protocol.Rooms;

namespace Server.Rooms;

/// <summary>A weapon as it goes into a match.</summary>
public sealed record WeaponNumbers
{
    public required string Id { get; init; }
    public int Damage { get; init; }

    /// <summary>The factor by which training has raised that; it also counts for fire and whirls that its bullets leave behind.</summary>
    public float Strength { get; init; } = 1;

    /// <summary>Charge of the super weapon for each hit.</summary>
    public float PowerGained { get; init; }
    public float RequiredPower { get; init; }
    public int Magazine { get; init; }
    public int InitialMagazines { get; init; }

    /// <summary>How far its bullets fly, in world units.</summary>
    public float Range { get; init; }

    /// <summary>What training has added to that, as a share.</summary>
    public float Farther { get; init; }

    /// <summary>Bullets of one use: shots in a row times bullets a shot.</summary>
    public int BulletsAUse { get; init; }
    public int RoundsAUse { get; init; }

    /// <summary>Seconds from one use to the next.</summary>
    public double Pace { get; init; }

    /// <summary>Seconds that its rounds take to come back, by the faster of the two ways to reload.</summary>
    public double ReloadAUse { get; init; }

    /// <summary>Seconds from the pull of the trigger until the last bullet has fallen.</summary>
    public double Flight { get; init; }

    public int FullLoad => Magazine * (InitialMagazines + 1);

    public HeroWeapon ToComponent() => new(Id, Damage, PowerGained, RequiredPower, FullLoad, InitialMagazines, Magazine) { Farther = Farther };
}
