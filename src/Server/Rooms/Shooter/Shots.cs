namespace Server.Rooms.Shooter;

/// <summary>The shots of a fighter, which can't come faster than the weapons can shoot and reload. Each bullet may hit once.</summary>
public sealed class Shots(LobbyRules.LineRules line)
{
    /// <summary>Full magazines that a weapon may have at once, with the power-up that doubles them.</summary>
    const int kMagazines = 2;

    readonly Dictionary<string, Trigger> mWeapons = [];
    readonly List<Volley> mFlying = [];

    /// <summary>Fires a weapon, so that its bullets are in the air and can hit. Returns false if it can't shoot yet.</summary>
    public bool TryFire(WeaponNumbers weapon, DateTimeOffset now)
    {
        Trigger trigger = TriggerOf(weapon);
        if (!trigger.Pace.Has(weapon.Interval, now)) return false;
        // The rounds of each use have to be reloaded, which takes further time.
        bool hasRounds = trigger.Rounds.Takes(weapon.Interval + weapon.ReloadAUse, now);
        if (!hasRounds) return false;
        // Spent only now, since a weapon without rounds doesn't fire.
        trigger.Pace.Spend(weapon.Interval, now);
        mFlying.RemoveAll(volley => volley.Bullets == 0 || now > volley.Lands);
        DateTimeOffset lands = now + TimeSpan.FromSeconds(weapon.Flight + line.Jitter + line.Pause);
        mFlying.Add(new Volley(weapon, lands) { Bullets = weapon.BulletsAUse });
        return true;
    }

    /// <summary>Called when a client reports a hit. Uses up a bullet that is in the air, and returns its weapon. Null if no bullet can have hit now.</summary>
    /// <param name="weaponId">
    /// Weapon that the client names. If none of its bullets are in the air, another bullet counts, if possible one of the super weapon.
    /// </param>
    public WeaponNumbers? UseUpBullet(WeaponNumbers primary, string weaponId, DateTimeOffset now)
    {
        List<Volley> flying = mFlying.FindAll(volley => volley.Bullets > 0 && now <= volley.Lands);
        Volley? volley = flying.Find(volley => volley.Weapon.Id == weaponId)
            ?? flying.Find(volley => volley.Weapon.Id != primary.Id)
            ?? flying.FirstOrDefault();
        if (volley is null) return null;
        // Bullets can't hit faster than the weapon fires them, so nobody can save them up and let them all hit at once.
        double interval = volley.Weapon.Interval / volley.Weapon.BulletsAUse;
        bool isInTime = TriggerOf(volley.Weapon).Hits.Takes(interval, now);
        if (!isInTime) return null;
        volley.Bullets--;
        return volley.Weapon;
    }

    Trigger TriggerOf(WeaponNumbers weapon)
    {
        if (mWeapons.TryGetValue(weapon.Id, out Trigger? trigger)) return trigger;
        // In seconds. One shot may be reported late and the next one in time, so a budget holds a little more than one use.
        double oneUse = line.Jitter + weapon.Interval;
        double reloadOfMagazine = weapon.ReloadAUse * weapon.Magazine / Math.Max(1, weapon.RoundsAUse);
        trigger = new Trigger(
            Pace: new TimeBudget(line, most: oneUse),
            Rounds: new TimeBudget(line, most: oneUse + kMagazines * reloadOfMagazine),
            // Hits get no extra time after a gap in the connection. Otherwise somebody could be knocked out at once, before they have seen a shot.
            Hits: new TimeBudget(line with { Pause = 0 }, most: oneUse));
        mWeapons[weapon.Id] = trigger;
        return trigger;
    }

    /// <summary>Time budgets of a weapon: for its next shot, for its ammo and for its hits.</summary>
    sealed record Trigger(TimeBudget Pace, TimeBudget Rounds, TimeBudget Hits);

    sealed record Volley(WeaponNumbers Weapon, DateTimeOffset Lands)
    {
        public int Bullets { get; set; }
    }
}
