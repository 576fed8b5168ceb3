namespace Server.Rooms.Shooter;

/// <summary>The bullets that the room has seen leave a fighter's weapons, no faster than these can shoot and reload. Each may hit once.</summary>
public sealed class Shots
{
    /// <summary>Two clocks never agree quite.</summary>
    const double kHaste = 1.12;

    /// <summary>Seconds by which messages come sooner or later than others.</summary>
    const double kJitter = 0.8;

    /// <summary>Magazines full at once, with the gift that doubles them.</summary>
    const int kMagazines = 2;

    readonly Dictionary<string, (Allowance Pace, Allowance Rounds)> mWeapons = [];
    readonly List<Volley> mFlying = [];

    public bool Fires(WeaponNumbers weapon, DateTimeOffset now, double heldBack)
    {
        if (!mWeapons.TryGetValue(weapon.Id, out var may))
        {
            double reloads = weapon.ReloadAUse * weapon.Magazine / Math.Max(1, weapon.RoundsAUse);
            may = (new Allowance(kHaste, kJitter + weapon.Pace), new Allowance(kHaste, kJitter + weapon.Pace + kMagazines * reloads));
            mWeapons[weapon.Id] = may;
        }
        if (!may.Pace.Takes(weapon.Pace, now, heldBack) || !may.Rounds.Takes(weapon.Pace + weapon.ReloadAUse, now, heldBack)) return false;
        mFlying.RemoveAll(volley => volley.Bullets == 0 || !volley.IsInTheAir(now, heldBack));
        mFlying.Add(new Volley(weapon, now + TimeSpan.FromSeconds(weapon.Flight + kJitter)) { Bullets = weapon.BulletsAUse });
        return true;
    }

    /// <summary>Uses up a bullet that can have hit by now; null when there is none.</summary>
    /// <param name="weaponId">Whose bullet it was, says the program; where none of that weapon flies, one of the super weapon counts before others.</param>
    public WeaponNumbers? Hit(WeaponNumbers primary, string weaponId, DateTimeOffset now, double heldBack)
    {
        Volley? volley = mFlying.Where(volley => volley.Bullets > 0 && volley.IsInTheAir(now, heldBack))
            .MinBy(volley => (volley.Weapon.Id != weaponId, volley.Weapon.Id == primary.Id));
        if (volley is null) return null;
        volley.Bullets--;
        return volley.Weapon;
    }

    sealed record Volley(WeaponNumbers Weapon, DateTimeOffset Lands)
    {
        public int Bullets { get; set; }

        public bool IsInTheAir(DateTimeOffset now, double heldBack) => now <= Lands.AddSeconds(heldBack);
    }
}
