using Protocol.Rooms;

namespace Server.Rooms;

/// <summary>The values of a weapon in a match.</summary>
public sealed record WeaponNumbers
{
    public required string Id { get; init; }
    public int Damage { get; init; }

    /// <summary>Factor by which upgrades have raised the damage. It also counts for fire and tornados that the bullets leave behind.</summary>
    public float Strength { get; init; } = 1;

    /// <summary>How much each hit charges the super weapon.</summary>
    public float PowerGained { get; init; }
    public float RequiredPower { get; init; }
    public int Magazine { get; init; }

    /// <summary>Magazines to begin with, in addition to the one in the weapon.</summary>
    public int InitialMagazines { get; init; }

    /// <summary>How far the bullets fly, in world units.</summary>
    public float Range { get; init; }

    /// <summary>Share by which upgrades have raised the range.</summary>
    public float Farther { get; init; }

    /// <summary>Bullets that one use fires: shots in a row times bullets per shot.</summary>
    public int BulletsAUse { get; init; }
    /// <summary>Rounds of the magazine that one use takes.</summary>
    public int RoundsAUse { get; init; }

    /// <summary>Seconds from one use to the next.</summary>
    public double Interval { get; init; }

    /// <summary>Seconds for reloading the rounds of one use, in the faster of the two ways to reload.</summary>
    public double ReloadAUse { get; init; }

    /// <summary>Seconds from pulling the trigger until the last bullet has flown its whole range.</summary>
    public double Flight { get; init; }

    public int FullLoad => Magazine * (InitialMagazines + 1);

    public HeroWeapon ToComponent() => new(Id, Damage, PowerGained, RequiredPower, FullLoad, InitialMagazines, Magazine) { Farther = Farther };
}
