using System.Numerics;
using Protocol;
using Protocol.Rooms;

namespace Server.Rooms.Shooter;

/// <summary>Decides about shots and hits: weapons, damage, knock-outs, respawns and the points for them.</summary>
public sealed class Combat(ShooterMatch match)
{
    /// <summary>Seconds for which bullets still count after their owner was knocked out.</summary>
    const double kHitsAfterKnockOut = 1.2;

    /// <summary>Factor on a weapon's range, since targets move while a bullet is in the air.</summary>
    const float kRangeTolerance = 1.3f;

    /// <summary>Indices of the primary weapon and of the super weapon among a hero's weapons.</summary>
    const int kPrimarySlot = 0, kSuperSlot = 1;

    /// <summary>Key of the weapon's slot in the message about a shot.</summary>
    const string kSlotKey = "ty";

    /// <summary>Sent to clients in place of the weapon's slot if a grenade has knocked out the player.</summary>
    const int kGrenade = -1;

    /// <summary>Id of the component with the super weapon's ammo.</summary>
    const string kSuperAmmo = "1";

    /// <summary>Distance from a bush at which a fighter still counts as being in it, in world units.</summary>
    const float kBushTolerance = 2;

    /// <summary>Seconds for which fighters heal at most in one step, however late it comes.</summary>
    const double kMaxHealingStep = 5;

    DateTimeOffset mHealedAt = match.Now;

    RoomState State => match.State;
    ShooterRules Rules => match.Rules;
    DateTimeOffset Now => match.Now;

    public void Fire(Fighter fighter, Occupant sender, KeyValues shot)
    {
        if (!match.IsFighting || !fighter.CanAct) return;
        int slot = SlotOf(shot, fighter);
        bool hasFired = fighter.Shots.TryFire(fighter.Hero.Weapons[slot], Now);
        if (!hasFired)
        {
            match.Room.World.Disbelieved?.Invoke("a shot of " + fighter.Hero.Weapons[slot].Id);
            return;
        }
        fighter.Tally.Shots++;
        if (slot == kSuperSlot) UseSuper(fighter);
        // The slot isn't part of WeaponAnimation, so it is copied by itself.
        KeyValues seen = new WeaponAnimation(shot) { playerId = fighter.Id }.ToSFS().PutInt(kSlotKey, shot.GetInt(kSlotKey));
        // The client that fired has already drawn the shot.
        match.Room.SendToAll(AcsContract.BULLET_FIRE, seen, except: sender.Visitor);
    }

    /// <summary>Slot of the weapon that has fired a shot. Just after a switch to the super weapon, this may still be the primary weapon.</summary>
    static int SlotOf(KeyValues shot, Fighter fighter)
    {
        int held = fighter.Actor.FindOne<CurrentWeapon>(Types.CURRENT_WEAPON)?.Slot ?? kPrimarySlot;
        if (held != kSuperSlot) return held;
        // Before the client learns that the super weapon is in use, it may still fire the primary weapon. Once it has fired the super weapon, it knows.
        bool firesPrimary = shot.GetInt(kSlotKey) == kPrimarySlot;
        bool isSuperUnused = fighter.SuperAmmo == fighter.Hero.SuperWeapon.FullLoad;
        return firesPrimary && isSuperUnused ? kPrimarySlot : kSuperSlot;
    }

    /// <summary>
    /// Switches to the weapon in a slot. The super weapon needs a full charge, which is used up. When the super weapon is put away, its remaining ammo
    /// turns back into charge.
    /// </summary>
    public void TakeWeapon(Fighter fighter, int slot)
    {
        if (!fighter.CanAct || slot < 0 || slot >= fighter.Hero.Weapons.Count) return;
        WeaponNumbers weapon = fighter.Hero.Weapons[slot];
        if (slot == kSuperSlot && fighter.SuperAmmo <= 0)
        {
            if (fighter.Power < fighter.Hero.Gun.RequiredPower) return;
            fighter.SuperAmmo = weapon.FullLoad;
            fighter.Tally.SuperUsed++;
            SetPower(fighter, 0);
            State.Set(fighter.Actor, Types.AMMO, new Ammo(weapon.FullLoad, weapon.FullLoad), kSuperAmmo);
        }
        else if (slot == kPrimarySlot) PutSuperAway(fighter);
        State.Set(fighter.Actor, Types.CURRENT_WEAPON, new CurrentWeapon(weapon.Id, slot));
    }

    /// <summary>Sets whether a fighter is outside the safe zone of a team match, where they lose health, and sends it to all clients.</summary>
    public void SetVulnerable(Fighter fighter, bool isVulnerable)
    {
        if (fighter.IsVulnerable == isVulnerable) return;
        fighter.IsVulnerable = isVulnerable;
        State.Set(fighter.Actor, Types.PLAYER_ISVULNERABLE, new PlayerVulnerable { isVulnerable = isVulnerable });
    }

    /// <summary>
    /// Handles a hit by the figure of a disconnected player. Clients let such a figure shoot by itself and report only its hits, so the shot may have to be
    /// counted first.
    /// </summary>
    public void HitOfAbsent(Fighter shooter, Fighter victim)
    {
        bool hasUsedUpBullet = Hit(shooter, victim);
        if (hasUsedUpBullet) return;
        // If no bullet was in the air, this puts some there, and the hit can use up one of them.
        bool hasFired = shooter.Shots.TryFire(shooter.Hero.Gun, Now);
        if (hasFired) Hit(shooter, victim);
    }

    /// <summary>Handles a reported hit. Returns true if it has used up a bullet, even if the victim was out of range or couldn't be hurt.</summary>
    /// <param name="weaponId">Weapon that the client names; empty if it names none.</param>
    public bool Hit(Fighter shooter, Fighter victim, string weaponId = "")
    {
        if (!match.IsFighting || shooter.SquadId == victim.SquadId || shooter.IsOut) return false;
        if (shooter.IsDead && (Now - shooter.DiedAt).TotalSeconds > kHitsAfterKnockOut) return false;
        // The weapon whose bullet has hit. The fighter may have switched to another one since the shot.
        WeaponNumbers? weapon = shooter.Shots.UseUpBullet(primary: shooter.Hero.Gun, weaponId, Now);
        if (weapon is null) return false;
        if (!Reaches(shooter, weapon, victim.Position)) return true;
        shooter.Tally.HitsMade++;
        bool isSuper = weapon != shooter.Hero.Gun;
        bool isHurt = Hurt(victim, weapon.Damage, shooter, PlayerHealth.Type.Bullet, isSuper);
        if (isHurt && !isSuper) Charge(shooter, weapon.PowerGained);
        return true;
    }

    /// <summary>Whether the weapon reaches a place from where the shooter stands.</summary>
    public bool Reaches(Fighter shooter, WeaponNumbers weapon, Vector2 place) =>
        Vector2.Distance(shooter.Position, place) <= weapon.Range * kRangeTolerance + (float)Rules.Hits.ReachTolerance;

    /// <summary>
    /// Takes health from a fighter. A shield absorbs the damage first, unless the storm causes it. A fighter who has no health left is knocked out or goes
    /// down. Returns false if the fighter can't be hurt now.
    /// </summary>
    public bool Hurt(Fighter victim, int damage, Fighter? by, PlayerHealth.Type reason, bool isSuper = false)
    {
        if (!match.IsFighting || victim.IsDead || victim.IsOut || damage <= 0 || Now < victim.InvincibleUntil) return false;
        int absorbed = reason == PlayerHealth.Type.Storm ? 0 : AbsorbByShield(victim, damage);
        if (absorbed == damage) return true;
        int lost = Math.Min(victim.Health, damage - absorbed);
        victim.Health -= lost;
        victim.HurtAt = Now;
        victim.Tally.DamageTaken += lost;
        if (by is not null && by != victim)
        {
            by.Tally.DamageDealt += lost;
            victim.HurtBy[by] = Now;
        }
        // The hit is sent before the health, so that clients know the shooter when they show the damage.
        if (reason == PlayerHealth.Type.Bullet)
            State.Set(victim.Actor, Types.BULLET_HIT_RECEIVED, new BulletHitReceived { kid = by?.Id ?? "", updatedHealth = victim.Health });
        State.Set(victim.Actor, Types.PLAYER_HEALTH, new PlayerHealth { health = victim.Health, UpdateReason = reason });
        if (victim.Health > 0) return true;
        victim.LastHitWasSuper = isSuper;
        match.Fallen(victim, by, reason);
        return true;
    }

    /// <summary>Lets the fighter's shield absorb as much of the damage as it can. Returns how much that is; 0 without a shield.</summary>
    int AbsorbByShield(Fighter victim, int damage)
    {
        if (victim.PowerUp.Shield <= 0) return 0;
        int absorbed = Math.Min(victim.PowerUp.Shield, damage);
        victim.PowerUp.Shield -= absorbed;
        if (victim.PowerUp.Shield == 0) match.PowerUps.End(victim);
        return absorbed;
    }

    public void Heal(Fighter fighter, double points, PlayerHealth.Type reason)
    {
        if (fighter.IsDead || fighter.IsDown || fighter.Health >= fighter.MaxHealth) return;
        fighter.HealthOwed += points;
        int whole = (int)fighter.HealthOwed;
        if (whole <= 0) return;
        fighter.HealthOwed -= whole;
        fighter.Health = Math.Min(fighter.MaxHealth, fighter.Health + whole);
        State.Set(fighter.Actor, Types.PLAYER_HEALTH, new PlayerHealth { health = fighter.Health, UpdateReason = reason });
    }

    /// <summary>Knocks a fighter out, credits everybody who took part, and starts the respawn timer.</summary>
    /// <param name="returns">False if the fighter has no lives left, and stays out when the timer ends.</param>
    public void KnockOut(Fighter victim, Fighter? by, PlayerHealth.Type reason, bool returns)
    {
        victim.IsDead = true;
        victim.IsDown = false;
        victim.DiedAt = Now;
        victim.Health = 0;
        victim.Tally.Deaths++;
        victim.Tally.Streak = 0;
        match.PowerUps.Lose(victim);
        Fighter? killer = by == victim ? null : by;
        List<Fighter> helpers = HelpersAgainst(victim, killer);
        victim.HurtBy.Clear();

        // Only a bullet is sent as the reason. After anything else, clients show the knock-out without a last hit.
        State.Set(victim.Actor, Types.PLAYER_HEALTH, new PlayerHealth { UpdateReason = reason == PlayerHealth.Type.Bullet ? reason : PlayerHealth.Type.None });
        State.Change<PlayerStats>(victim.Actor, Types.PLAYER_STATS, s =>
        {
            s.isKilled = true;
            s.killerId = killer?.Id ?? "";
            s.killStreak = 0;
            s.totalDeath = victim.Tally.Deaths;
            s.assistPlayerId = string.Join(',', helpers.Select(h => h.Id));
            s.killScore = Rules.Score.Kill;
            s.assistScore = string.Join(',', helpers.Select(_ => Rules.Score.Assist));
        });
        PumbleWarPlayerKillEffectStatus status = killer is null ? StatusWithoutKiller(reason) : CountRivalry(killer, victim);
        State.Set(victim.Actor, Types.PW_PLAYER_KILL_EFFECT, EffectOn(victim, killer, status, reason));
        foreach (Fighter helper in helpers) Assist(helper);
        if (killer is not null) Credit(killer, victim);

        double respawnMs = victim.Hero.RespawnMs > 0 ? victim.Hero.RespawnMs : Rules.Respawn.FallbackMs;
        double wait = Math.Max(Rules.Respawn.BodyStays, respawnMs / 1000);
        StartWait(victim, wait, returns);
        if (returns) match.HeroSwap.OfferTo(victim, wait);
    }

    /// <summary>The opponents who have hurt the victim shortly before the knock-out, without the killer.</summary>
    List<Fighter> HelpersAgainst(Fighter victim, Fighter? killer)
    {
        List<Fighter> helpers = [];
        foreach (var (opponent, hurtAt) in victim.HurtBy)
        {
            bool isRecent = (Now - hurtAt).TotalSeconds <= Rules.Score.AssistWindow;
            if (isRecent && opponent != killer && !opponent.IsOut) helpers.Add(opponent);
        }
        return helpers;
    }

    /// <summary>Starts the wait for the respawn, instead of one that is already running.</summary>
    public void StartWait(Fighter fighter, double seconds, bool returns = true)
    {
        fighter.Respawn?.Cancel();
        match.Room.StartTimer(fighter.Actor, Ids.RESPAWN_TIMER, seconds);
        fighter.Respawn = match.Room.Later.MoveOnAfter(seconds, () =>
        {
            match.HeroSwap.Withdraw(fighter);
            // When the timer is removed, clients let a fighter who has lives left respawn. That must not happen after the end of the match.
            if (match.HasEnded) return;
            if (returns) Respawn(fighter);
            else State.Drop(fighter.Actor, Types.TIMER, Ids.RESPAWN_TIMER);
        });
    }

    public void MakeInvincible(Fighter fighter, double seconds, string timer)
    {
        fighter.InvincibleUntil = Now + TimeSpan.FromSeconds(seconds);
        match.Room.StartTimer(fighter.Actor, timer, seconds);
        match.Room.Later.After(seconds, () => State.Drop(fighter.Actor, Types.TIMER, timer));
    }

    /// <summary>Sets whether a fighter hides in a bush, and sends it to all clients. Does nothing if there is no bush to hide in.</summary>
    public void SetHidden(Fighter fighter, bool isHidden)
    {
        if (isHidden && !IsAtBush(fighter)) return;
        if (isHidden && !fighter.IsHidden) fighter.HiddenSince = Now;
        fighter.IsHidden = isHidden;
        State.Set(fighter.Actor, Types.PLAYER_ISHIDDEN, new PlayerHidden { isHidden = isHidden });
    }

    bool IsAtBush(Fighter fighter) => match.Map.Bushes.Any(b => b.Area.Grown(kBushTolerance).Contains(fighter.Position));

    public void SetPower(Fighter fighter, float power)
    {
        fighter.Power = power;
        State.Change<SuperWeaponProgress>(fighter.Actor, Types.SUPER_WEAPON_PROGRESS, p => p.UpdateCurrentPower(power));
    }

    public void Charge(Fighter fighter, float by)
    {
        if (!fighter.CanCharge) return;
        float full = fighter.Hero.Gun.RequiredPower;
        SetPower(fighter, Math.Min(full, fighter.Power + by));
        if (fighter.Power >= full) fighter.Tally.SuperCharged++;
    }

    /// <summary>
    /// Once a second, gives health back to fighters who hide, who haven't been hurt for a while or who have used a health power-up. Fighters who have left
    /// their bush no longer hide.
    /// </summary>
    public void Step()
    {
        double passed = (Now - mHealedAt).TotalSeconds;
        if (passed < 1) return;
        mHealedAt = Now;
        double seconds = Math.Min(passed, kMaxHealingStep);
        foreach (Fighter fighter in match.Fighters)
        {
            // The client may not have reported that the fighter has left the bush.
            if (fighter.IsHidden && !IsAtBush(fighter)) SetHidden(fighter, isHidden: false);
            if (!fighter.CanAct) continue;
            if (fighter.HealsPerSecond > 0) HealByPowerUp(fighter, seconds);
            HealByRest(fighter, seconds);
        }
    }

    /// <summary>Heals a fighter who has been hidden in a bush for long enough, or else one who hasn't been hurt for a while.</summary>
    void HealByRest(Fighter fighter, double seconds)
    {
        bool healsInBush = fighter.IsHidden && (Now - fighter.HiddenSince).TotalSeconds >= Rules.Health.BushHealAfter;
        bool hasRested = (Now - fighter.HurtAt).TotalSeconds >= Rules.Health.RestHealAfter;
        if (healsInBush) Heal(fighter, fighter.Hero.Regen * seconds, PlayerHealth.Type.Grass);
        else if (hasRested) Heal(fighter, fighter.MaxHealth * Rules.Health.RestHealShare * seconds, PlayerHealth.Type.None);
    }

    /// <summary>Heals a fighter with their health power-ups, until these are used up.</summary>
    void HealByPowerUp(Fighter fighter, double seconds)
    {
        double points = Math.Min(fighter.HealingLeft, fighter.HealsPerSecond * seconds);
        fighter.HealingLeft -= points;
        if (fighter.HealingLeft <= 0) fighter.HealsPerSecond = 0;
        Heal(fighter, points, PlayerHealth.Type.None);
    }

    /// <summary>Puts the super weapon away. Its remaining ammo turns back into charge.</summary>
    void PutSuperAway(Fighter fighter)
    {
        if (fighter.SuperAmmo <= 0) return;
        SetPower(fighter, fighter.Hero.Gun.RequiredPower * fighter.SuperAmmo / fighter.Hero.SuperWeapon.FullLoad);
        fighter.SuperAmmo = 0;
    }

    void UseSuper(Fighter fighter)
    {
        WeaponNumbers weapon = fighter.Hero.SuperWeapon;
        // Each bullet may leave an area, such as a fire, where it lands.
        fighter.SuperLandings += weapon.BulletsAUse;
        fighter.SuperAmmo = Math.Max(0, fighter.SuperAmmo - weapon.RoundsAUse);
        State.Set(fighter.Actor, Types.AMMO, new Ammo(fighter.SuperAmmo, weapon.FullLoad), kSuperAmmo);
        if (fighter.SuperAmmo == 0) TakeWeapon(fighter, kPrimarySlot);
    }

    void Respawn(Fighter fighter)
    {
        if (fighter.IsOut) return;
        PutSuperAway(fighter);
        fighter.IsDead = false;
        fighter.ReturnedAt = Now;
        // The client doesn't report that a knocked-out fighter has left the bush.
        if (fighter.IsHidden) SetHidden(fighter, isHidden: false);
        SetVulnerable(fighter, isVulnerable: false);
        // No client moves the figure of a disconnected or minimised player to the spawn point, so it would be knocked out in the same place again.
        if (fighter.Occupant is { IsBot: false, IsThere: false }) match.Room.PutAt(fighter.Occupant, match.HomeOf(fighter));
        fighter.HealsPerSecond = fighter.HealthOwed = 0;
        State.Drop(fighter.Actor, Types.TIMER, Ids.RESPAWN_TIMER);
        if (fighter.NextHero is { } newHero) SwitchHero(fighter, newHero);
        else RestoreHero(fighter);
        State.Change<PlayerStats>(fighter.Actor, Types.PLAYER_STATS, s => s.isKilled = false);
        MakeInvincible(fighter, Rules.Respawn.Invincible, Ids.RESPAWN_INVINCIBLE_TIMER);
    }

    /// <summary>Gives a fighter the hero that the player has chosen. The rules set the share of the old hero's charge that is kept.</summary>
    void SwitchHero(Fighter fighter, HeroNumbers newHero)
    {
        // As a share of the charge that the old hero's super weapon needs.
        float keptChargeShare = (float)Rules.Super.KeptOnDeath * fighter.Power / fighter.Hero.Gun.RequiredPower;
        fighter.NextHero = null;
        fighter.Hero = newHero;
        FighterParts.Arm(State, fighter, keptChargeShare);
    }

    /// <summary>Gives a fighter who keeps their hero full health and the primary weapon. The charge of the super weapon stays as it is.</summary>
    void RestoreHero(Fighter fighter)
    {
        fighter.Health = fighter.MaxHealth = fighter.Hero.Health;
        State.Set(fighter.Actor, Types.PLAYER_HEALTH, new PlayerHealth { health = fighter.Health });
        State.Set(fighter.Actor, Types.CURRENT_WEAPON, new CurrentWeapon(fighter.Hero.Gun.Id, kPrimarySlot));
    }

    void Assist(Fighter helper)
    {
        helper.Tally.Assists++;
        State.Change<PlayerStats>(helper.Actor, Types.PLAYER_STATS, s => s.totalAssist = helper.Tally.Assists);
        if (Rules.Score.Assist > 0) match.AddScore(helper, Rules.Score.Assist);
    }

    void Credit(Fighter killer, Fighter victim)
    {
        killer.Tally.Kills++;
        killer.Tally.Streak++;
        killer.Tally.BestStreak = Math.Max(killer.Tally.BestStreak, killer.Tally.Streak);
        if (victim.LastHitWasSuper) killer.Tally.SuperKills++;
        else killer.Tally.PrimaryKills++;
        State.Change<PlayerStats>(killer.Actor, Types.PLAYER_STATS, s =>
        {
            s.totalKill = killer.Tally.Kills;
            s.killCount = killer.Tally.Kills;
            s.killStreak = killer.Tally.Streak;
        });
        match.AddScore(killer, Rules.Score.Kill);
    }

    /// <summary>Counts a knock-out between two fighters, and shows a revenge or a domination to the killer. Returns the status for the victim.</summary>
    PumbleWarPlayerKillEffectStatus CountRivalry(Fighter killer, Fighter victim)
    {
        bool isRevenge = killer.BeatenBy.GetValueOrDefault(victim) >= Rules.Score.Domination;
        killer.BeatenBy.Remove(victim);
        victim.BeatenBy[killer] = victim.BeatenBy.GetValueOrDefault(killer) + 1;
        bool dominates = victim.BeatenBy[killer] == Rules.Score.Domination;
        if (isRevenge) killer.Tally.Revenges++;
        if (dominates) killer.Tally.Dominations++;
        if (isRevenge)
        {
            ShowToKiller(PumbleWarPlayerKillEffectStatus.REVENGEKILL);
            return PumbleWarPlayerKillEffectStatus.REVENGEBY;
        }
        if (dominates)
        {
            ShowToKiller(PumbleWarPlayerKillEffectStatus.DOMINATIONKILL);
            return PumbleWarPlayerKillEffectStatus.DOMINATIONBY;
        }
        return PumbleWarPlayerKillEffectStatus.NORMALKILL;

        void ShowToKiller(PumbleWarPlayerKillEffectStatus kind) => State.Set(killer.Actor, Types.PW_PLAYER_KILL_EFFECT,
            new PumbleWarPlayerKillEffect { opponentPlayerId = victim.Id, killEffectStatus = kind });
    }

    static PumbleWarPlayerKillEffectStatus StatusWithoutKiller(PlayerHealth.Type reason) =>
        reason == PlayerHealth.Type.Storm ? PumbleWarPlayerKillEffectStatus.STORMKILL : PumbleWarPlayerKillEffectStatus.NORMALKILL;

    /// <summary>Describes the knock-out for the victim.</summary>
    static PumbleWarPlayerKillEffect EffectOn(Fighter victim, Fighter? killer, PumbleWarPlayerKillEffectStatus status, PlayerHealth.Type reason)
    {
        if (killer is null) return new PumbleWarPlayerKillEffect { killEffectStatus = status };
        int slot = victim.LastHitWasSuper ? kSuperSlot : kPrimarySlot;
        if (reason == PlayerHealth.Type.Grenade) slot = kGrenade;
        return new PumbleWarPlayerKillEffect
        {
            opponentPlayerId = killer.Id,
            killEffectStatus = status,
            WeaponSlot = slot,
        };
    }
}
