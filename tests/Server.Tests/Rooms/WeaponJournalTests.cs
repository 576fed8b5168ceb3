using System.Numerics;
using Protocol;
using Protocol.Rooms;
using Server.Rooms;
using Server.Rooms.Shooter;

namespace Server.Tests.Rooms;

/// <summary>Records what each hero's weapons do to an enemy who stands still, while the player shoots as fast as the room allows.</summary>
public sealed class WeaponJournalTests
{
    const double kShootingSeconds = 6;

    StagedFight mStaged = null!;
    Fighter mShooter = null!, mFoe = null!;

    int SlotInUse => mShooter.Actor.FindOne<CurrentWeapon>(Types.CURRENT_WEAPON)!.Slot;

    [Fact]
    public void Each_heros_weapons_have_the_recorded_damage_and_range()
    {
        var journal = new Journal("weapons");
        for (int hero = 1; hero <= 10; hero++)
        {
            mStaged = new StagedFight("QVTDM", people: 2);
            mShooter = mStaged.Match.Fighters[0];
            mFoe = mStaged.Match.Fighters[1];
            mShooter.Hero = mStaged.Room.World.Heroes.Build($"IGS-{hero}", level: 10, skin: "");
            mFoe.InvincibleUntil = default;
            string first = Shoot(slot: 0);
            string super = Shoot(slot: 1);
            string reach = Reach();
            journal.Note($"hero {hero}", [first, super, reach]);
        }
        journal.Close();
    }

    /// <summary>
    /// Shoots for some seconds from near the end of the weapon's range, and describes the result. Once the super weapon is empty, the player continues with
    /// the first weapon.
    /// </summary>
    string Shoot(int slot)
    {
        if (slot == 1)
        {
            mStaged.Match.Combat.Charge(mShooter, by: 999);
            mStaged.Match.Combat.TakeWeapon(mShooter, slot: 1);
        }
        StandAt(mShooter.Hero.Weapons[slot].Range * 0.9f);
        int shots = mShooter.Tally.Shots;
        int hits = mShooter.Tally.HitsMade;
        int damage = mShooter.Tally.DamageDealt;
        DateTimeOffset end = mStaged.Match.Now + TimeSpan.FromSeconds(kShootingSeconds);
        mStaged.RepeatUntil(() => mStaged.Match.Now >= end, within: 60, Fire);
        return $"weapon {slot}: {mShooter.Tally.Shots - shots} shots, {mShooter.Tally.HitsMade - hits} hits, {mShooter.Tally.DamageDealt - damage} damage, "
            + FormattableString.Invariant($"then charged {mShooter.Power:0.#} and with weapon {SlotInUse}");
    }

    /// <summary>Moves the player nearer to the enemy until a shot with the first weapon hits, and describes the distance.</summary>
    string Reach()
    {
        mStaged.Match.Combat.TakeWeapon(mShooter, slot: 0);
        for (int away = 40; ; away--)
        {
            StandAt(away);
            mStaged.Run(seconds: 1);
            int before = mShooter.Tally.DamageDealt;
            Fire();
            if (mShooter.Tally.DamageDealt > before || away == 0) return $"hits from {away} away";
        }
    }

    void Fire()
    {
        mFoe.Health = mFoe.MaxHealth = 1_000_000;
        int slot = SlotInUse;
        // "ty" is the slot of the weapon.
        Act(ActionCommandTypes.BULLET_FIRE, new WeaponAnimation().ToSFS().PutInt("ty", slot));
        for (int bullet = 0; bullet < mShooter.Hero.Weapons[slot].BulletsAUse; bullet++)
            Act(ActionCommandTypes.BULLET_HIT, new BulletHit { vid = mFoe.Id }.ToSFS());
    }

    void Act(string action, KeyValues data) => mStaged.Match.ReceiveAction(mShooter.Occupant, mShooter.Occupant, action, data);

    void StandAt(float away) => StagedFight.Put(mShooter, mFoe.Position + new Vector2(away, 0));
}
