using System.Numerics;
using Protocol.Rooms;

namespace Server.Rooms.Shooter;

/// <summary>Creates the components of a fighter that clients expect when their scene opens.</summary>
static class FighterParts
{
    static readonly string[] sVectorIds =
    [
        Ids.PROJECTILE_WEAPON_TRANSFORM_LOCALSCALE, Ids.CURRENT_AIM, Ids.TARGET_CURRENT_DIRECTION, Ids.ORIENTATION2D, Ids.TOP_DOWN_CONTROLLER_CURRENT_MOVEMENT,
    ];

    public static void Equip(RoomState state, Fighter fighter, Vector2 start, ShooterRules rules)
    {
        Actor actor = fighter.Actor;
        var position = new PWPlayerPosition { x = Thousandths.From(start.X), y = Thousandths.From(start.Y) };
        // Position messages refer to these components by the small numbers that `inline` gives them.
        state.Set(actor, Types.CAPTURE_THE_FLAG_PLAYER_POSITION, position, inline: true);
        foreach (string id in sVectorIds) state.Set(actor, Types.VECT2, new SFSVect2(), id, inline: true);
        state.Change<PlayerIds>(actor, Types.PLAYER_IDS, ids => ids.SquadId = ids.teamVoiceTag = ids.squadVoiceTag = fighter.SquadId);
        state.Set(actor, Types.PLAYER_STATS, new PlayerStats());
        state.Set(actor, Types.LIVE, new Lives { numberOfLives = fighter.Lives, maxLives = fighter.Lives });
        state.Set(actor, Types.SCORE, new ScoreComp());
        state.Set(actor, Types.PLAYER_ISMVP, new PlayerMVP());
        state.Set(actor, Types.ELIMINATED, new EliminatedComp());
        state.Set(actor, Types.PLAYER_ISHIDDEN, new PlayerHidden());
        state.Set(actor, Types.PLAYER_ISHEALING, new PlayerHealing());
        state.Set(actor, Types.PLAYER_ISVULNERABLE, new PlayerVulnerable());
        state.Set(actor, Types.BULLET_HIT_RECEIVED, new BulletHitReceived());
        state.Set(actor, Types.PW_PLAYER_KILL_EFFECT, new PumbleWarPlayerKillEffect());
        state.Set(actor, Types.POWER_UP_EQUIPPED, new PowerUpEquipped());
        state.Set(actor, Types.EQUIPPED_POWER_UP_INFO, new EquippedPowerUpV2());
        state.Set(actor, Types.PLAYER_POWERDATA, new PowerUpData());
        Arm(state, fighter, charged: (float)rules.Super.StartsAt);
    }

    /// <summary>Gives a fighter the health and weapons of their hero.</summary>
    /// <param name="charged">Charge of the super weapon to begin with, from 0 to 1.</param>
    public static void Arm(RoomState state, Fighter fighter, float charged)
    {
        Actor actor = fighter.Actor;
        HeroNumbers hero = fighter.Hero;
        fighter.Health = fighter.MaxHealth = hero.Health;
        state.Set(actor, Types.HERO, hero.ToComponent());
        state.Set(actor, Types.PLAYER_HEALTH, new PlayerHealth { health = hero.Health });
        for (int slot = 0; slot < 2; slot++)
        {
            string id = slot == 0 ? "0" : "1";
            if (slot >= hero.Weapons.Count)
            {
                state.Drop(actor, Types.WEAPON, id);
                state.Drop(actor, Types.AMMO, id);
                continue;
            }
            WeaponNumbers weapon = hero.Weapons[slot];
            state.Set(actor, Types.WEAPON, weapon.ToComponent(), id);
            state.Set(actor, Types.AMMO, new Ammo(current: weapon.FullLoad, max: weapon.FullLoad), id);
        }
        // The data of the first weapon also contains the charge that the super weapon needs.
        WeaponNumbers gun = hero.Gun;
        // Without a super weapon, the first weapon is named in its place, and the charge stays at 0.
        string super = hero.HasSuperWeapon ? hero.SuperWeapon.Id : gun.Id;
        fighter.Power = hero.HasSuperWeapon ? gun.RequiredPower * charged : 0;
        fighter.SuperAmmo = 0;
        state.Set(actor, Types.CURRENT_WEAPON, new CurrentWeapon(gun.Id, slot: 0));
        state.Set(actor, Types.SUPER_WEAPON_PROGRESS, new SuperWeaponProgress(super, gun.RequiredPower) { CurrentPower = fighter.Power });
    }
}
