namespace Server.Rooms.Shooter;

/// <summary>The shots of a fighter, which can't come faster than the weapons can shoot and reload. Each bullet may hit once.</summary>
public sealed class Shots(LobbyRules.LineRules line)
{
    /// <summary>Full magazines that a weapon may have at once, with the power-up that doubles them.</summary>
    const int kMagazines = 2;

    readonly Dictionary<string, Trigger> mWeapons = [];
    readonly List<Volley> mFlying = [];

    public bool Fires(WeaponNumbers weapon, DateTimeOffset now)
    {
        Trigger trigger = TriggerOf(weapon);
        double rounds = weapon.Pace + weapon.ReloadAUse;
        if (!trigger.Pace.Has(weapon.Pace, now) || !trigger.Rounds.Takes(rounds, now)) return false;
        trigger.Pace.Spend(weapon.Pace, now);
        mFlying.RemoveAll(volley => volley.Bullets == 0 || now > volley.Lands);
        mFlying.Add(new Volley(weapon, now + TimeSpan.FromSeconds(weapon.Flight + line.Jitter + line.Pause)) { Bullets = weapon.BulletsAUse });
        return true;
    }

    /// <summary>Uses up a bullet that can have hit by now, and returns its weapon; null if there is none.</summary>
    /// <param name="weaponId">
    /// Weapon that the client names. If none of its bullets are in the air, one of the super weapon counts before others.
    /// </param>
    public WeaponNumbers? Hit(WeaponNumbers primary, string weaponId, DateTimeOffset now)
    {
        Volley? volley = mFlying.Where(volley => volley.Bullets > 0 && now <= volley.Lands)
            .MinBy(volley => (volley.Weapon.Id != weaponId, volley.Weapon.Id == primary.Id));
        // Bullets hit as fast as they were fired: nobody can save them up and let them all hit at once.
        if (volley is null || !TriggerOf(volley.Weapon).Hits.Takes(volley.Weapon.Pace / volley.Weapon.BulletsAUse, now)) return null;
        volley.Bullets--;
        return volley.Weapon;
    }

    Trigger TriggerOf(WeaponNumbers weapon)
    {
        if (mWeapons.TryGetValue(weapon.Id, out Trigger? trigger)) return trigger;
        double ready = line.Jitter + weapon.Pace;
        double reloads = weapon.ReloadAUse * weapon.Magazine / Math.Max(1, weapon.RoundsAUse);
        return mWeapons[weapon.Id] = new Trigger(
            Pace: new TimeBudget(line, ready),
            Rounds: new TimeBudget(line, ready + kMagazines * reloads),
            // Hits get no extra time after a gap in the connection. It would be enough to knock out at once somebody who has seen nobody shoot.
            Hits: new TimeBudget(line with { Pause = 0 }, ready));
    }

    /// <summary>Time budgets of a weapon: for its next shot, for its ammo and for its hits.</summary>
    sealed record Trigger(TimeBudget Pace, TimeBudget Rounds, TimeBudget Hits);

    sealed record Volley(WeaponNumbers Weapon, DateTimeOffset Lands)
    {
        public int Bullets { get; set; }
    }
}
