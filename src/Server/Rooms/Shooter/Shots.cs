namespace Server.Rooms.Shooter;

/// <summary>The bullets that the room has seen leave a fighter's weapons, no faster than these can shoot and reload. Each may hit once.</summary>
public sealed class Shots(LobbyRules.LineRules line)
{
    /// <summary>Magazines full at once, with the gift that doubles them.</summary>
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

    /// <summary>Uses up a bullet that can have hit by now; null when there is none.</summary>
    /// <param name="weaponId">Whose bullet it was, says the program; where none of that weapon flies, one of the super weapon counts before others.</param>
    public WeaponNumbers? Hit(WeaponNumbers primary, string weaponId, DateTimeOffset now)
    {
        Volley? volley = mFlying.Where(volley => volley.Bullets > 0 && now <= volley.Lands)
            .MinBy(volley => (volley.Weapon.Id != weaponId, volley.Weapon.Id == primary.Id));
        // Bullets hit as they were fired: nobody keeps them in the air until they are enough.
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
            Pace: new OwnTime(line, ready),
            Rounds: new OwnTime(line, ready + kMagazines * reloads),
            // What a pause brings late would be enough to kill at once who has seen nobody shoot.
            Hits: new OwnTime(line with { Pause = 0 }, ready));
    }

    /// <summary>How soon a weapon may shoot again, how many rounds it can have had, and how soon its bullets may hit.</summary>
    sealed record Trigger(OwnTime Pace, OwnTime Rounds, OwnTime Hits);

    sealed record Volley(WeaponNumbers Weapon, DateTimeOffset Lands)
    {
        public int Bullets { get; set; }
    }
}
